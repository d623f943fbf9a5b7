using GameEngine.Net;
using LuaInterface;

namespace AppCode.Tests.net;

public class ByteBufferTests
{
    [Fact]
    public void ByteBuffer_WritesAndReadsBigEndian()
    {
        var writer = new ByteBuffer();
        writer.WriteInt(14);
        writer.WriteShort(unchecked((short)65535));
        writer.WriteByte(7);
        writer.WriteBytes(new byte[100]);
        writer.WriteBuffer(new LuaByteBuffer([1, 2], 1));

        var bytes = writer.ToBytes();
        Assert.Equal([0, 0, 0, 14, 255, 255, 7], bytes[..7]);
        Assert.Equal([1, 2], bytes[107..]);
        Assert.Equal(bytes, writer.ToBytes());

        var reader = new ByteBuffer(bytes, bytes.Length);
        Assert.Equal(14, reader.ReadInt());
        Assert.Equal(65535, (ushort)reader.ReadShort());
    }

    [Fact]
    public void ReadPastEnd_ReturnsRemainingBytes_OrThrows()
    {
        var reader = new ByteBuffer(new byte[65535], 5);
        Assert.Empty(reader.ReadBytes(0));
        Assert.Equal(2, reader.ReadBytes(2).Length);
        Assert.Throws<EndOfStreamException>(() => reader.ReadInt());
        Assert.Throws<ArgumentOutOfRangeException>(() => reader.ReadBytes(-1));
        Assert.Equal(3, reader.ReadBuffer(10).length);
    }

    [Fact]
    public void ClosedOrWriteOnlyBuffer_Throws()
    {
        var writer = new ByteBuffer(null, 5);
        Assert.Empty(writer.ToBytes());
        Assert.Throws<NotSupportedException>(() => writer.ReadShort());
        writer.Close();
        Assert.Throws<ObjectDisposedException>(() => writer.WriteByte(1));
    }
}
