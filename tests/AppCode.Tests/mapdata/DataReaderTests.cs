using GameEngine.GameData;

namespace AppCode.Tests.mapdata;

public class DataReaderTests
{
    [Fact]
    public void DataReader_ReadsWrittenValues()
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.WriteText(new string('é', 100));
        writer.WriteText(null);
        writer.Write(new Vector4(1, 2, 3, -0.5f));
        writer.Write((short)-7);
        writer.WriteList([3, 4], static (to, item) => to.Write(item));
        var bytes = stream.ToArray();
        Assert.Equal([0xC8, 0x01], bytes[..2]);

        var reader = new DataReader(bytes);
        Assert.Equal(new string('é', 100), reader.ReadString());
        Assert.Equal("", reader.ReadString());
        Assert.Equal(new Vector4(1, 2, 3, -0.5f), reader.ReadVector4());
        Assert.Equal(-7, reader.ReadInt16());
        Assert.Equal([3, 4], reader.ReadList(4, static from => from.ReadInt32()));
        Assert.Equal(0, reader.Remaining);
    }

    [Theory]
    [InlineData(new byte[] { 1, 0, 0, 0, 0, 0, 0 })]
    [InlineData(new byte[] { 255, 255, 255, 127 })]
    [InlineData(new byte[] { 255, 255, 255, 255, 0, 0, 0, 0 })]
    [InlineData(new byte[] { 1, 0 })]
    public void ReadCount_Throws_WhenCountExceedsData(byte[] bytes) =>
        Assert.Throws<InvalidDataException>(() => new DataReader(bytes).ReadCount(4));

    [Theory]
    [InlineData(new byte[] { 3, 65, 66 })]
    [InlineData(new byte[] { 255, 255, 255, 255, 7 })]
    [InlineData(new byte[] { 255, 255, 255, 255, 255, 1 })]
    public void ReadString_Throws_WhenLengthExceedsData(byte[] bytes) =>
        Assert.Throws<InvalidDataException>(() => new DataReader(bytes).ReadString());
}
