using System.Buffers.Binary;

namespace GameEngine.Net;

/// <summary>Writes or reads the values of a network frame in big-endian order.</summary>
internal sealed class ByteBuffer
{
    private readonly bool _isWritable;
    private readonly int _readLimit;
    private byte[]? _bytes;
    private int _position;

    /// <summary>Creates an empty buffer for writing.</summary>
    public ByteBuffer() : this(null, 0)
    {
    }

    /// <summary>
    /// Reads the first <paramref name="count"/> bytes of an array without copying it. If the array is null, the buffer is for writing.
    /// </summary>
    public ByteBuffer(byte[]? data, int count)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(count);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(count, data?.Length ?? count);
        _isWritable = data == null;
        _readLimit = count;
        _bytes = data ?? new byte[64];
    }

    public void WriteByte(byte value) => ReserveBytes(1)[0] = value;

    public void WriteInt(int value) => BinaryPrimitives.WriteInt32BigEndian(ReserveBytes(sizeof(int)), value);

    public void WriteShort(short value) => BinaryPrimitives.WriteInt16BigEndian(ReserveBytes(sizeof(short)), value);

    public void WriteBytes(byte[] bytes) => bytes.CopyTo(ReserveBytes(bytes.Length));

    public void WriteBuffer(LuaByteBuffer buffer) => WriteBytes(buffer.buffer);

    public byte[] ToBytes() => GetBytesOrThrow(forWriting: true).AsSpan(0, _position).ToArray();

    public int ReadInt() => BinaryPrimitives.ReadInt32BigEndian(TakeBytes(sizeof(int)));

    public short ReadShort() => BinaryPrimitives.ReadInt16BigEndian(TakeBytes(sizeof(short)));

    /// <summary>Reads up to <paramref name="count"/> bytes. Returns fewer at the end of the buffer.</summary>
    public byte[] ReadBytes(int count)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(count);
        return TakeBytes(Math.Min(count, _readLimit - _position)).ToArray();
    }

    public LuaByteBuffer ReadBuffer(int count) => new(ReadBytes(count));

    public void Close() => _bytes = null;

    private Span<byte> ReserveBytes(int count)
    {
        var bytes = GetBytesOrThrow(forWriting: true);
        var end = checked(_position + count);
        if (end > bytes.Length)
            Array.Resize(ref bytes, (int)Math.Min(Math.Max(end, bytes.Length * 2L), Array.MaxLength));

        _bytes = bytes;
        _position = end;
        return bytes.AsSpan(end - count, count);
    }

    private ReadOnlySpan<byte> TakeBytes(int count)
    {
        var bytes = GetBytesOrThrow(forWriting: false);
        if (count > _readLimit - _position)
            throw new EndOfStreamException();

        _position += count;
        return bytes.AsSpan(_position - count, count);
    }

    private byte[] GetBytesOrThrow(bool forWriting)
    {
        ObjectDisposedException.ThrowIf(_bytes == null, this);
        return _isWritable == forWriting ? _bytes : throw new NotSupportedException("A buffer can either be read or written.");
    }
}
