/*
 * Builds a protobuf message in a growing array, of which the first _length bytes are in use. The
 * write methods get room from ReserveBytes, fill it and then advance _length themselves. For a
 * nested message, the caller writes the tag, calls BeginLengthDelimited, writes the content and
 * passes the start to EndLengthDelimited; inner ones have to end before outer ones.
 */
using System.Buffers.Binary;

namespace LuaInterface.ProtocolBuffers;

/// <summary>Encodes a message. The buffer is reused for the next message.</summary>
internal sealed class WireWriter
{
    private byte[] _bytes = new byte[1024];
    private int _length;

    /// <summary>
    /// A view of the current array, so use it before the next write or Clear.
    /// </summary>
    public ReadOnlySpan<byte> WrittenSpan => _bytes.AsSpan(0, _length);

    public void Clear() => _length = 0;

    public void WriteTag(int fieldNumber, WireType wireType) => WriteVarint(((ulong)fieldNumber << 3) | (ulong)wireType);

    public void WriteVarint(ulong value)
    {
        // Ten bytes are enough for any 64-bit value. Only those used are added to the length: 300
        // becomes AC 02, and 0 a single byte.
        var target = ReserveBytes(10);
        var length = 0;
        for (; value >= 0x80; value >>= 7)
            target[length++] = (byte)(value | 0x80);
        target[length++] = (byte)value;
        _length += length;
    }

    public void WriteFixed32(uint value)
    {
        BinaryPrimitives.WriteUInt32LittleEndian(ReserveBytes(4), value);
        _length += 4;
    }

    public void WriteFixed64(ulong value)
    {
        BinaryPrimitives.WriteUInt64LittleEndian(ReserveBytes(8), value);
        _length += 8;
    }

    public void WriteLengthDelimited(ReadOnlySpan<byte> value)
    {
        WriteVarint((ulong)value.Length);
        value.CopyTo(ReserveBytes(value.Length));
        _length += value.Length;
    }

    /// <summary>Begins a length-prefixed field. Pass the result to <see cref="EndLengthDelimited"/>.</summary>
    public int BeginLengthDelimited() => _length;

    public void EndLengthDelimited(int start)
    {
        var size = _length - start;
        WriteVarint((ulong)size);

        // The length was written after the payload, so swap them.
        var sizeLength = _length - start - size;
        // Holds the length bytes while the payload moves over them. With start 10 and size 3, the
        // length is at 13; the payload moves to 11 and the length to 10.
        Span<byte> sizeBytes = stackalloc byte[sizeLength];
        _bytes.AsSpan(start + size, sizeLength).CopyTo(sizeBytes);
        _bytes.AsSpan(start, size).CopyTo(_bytes.AsSpan(start + sizeLength));
        sizeBytes.CopyTo(_bytes.AsSpan(start));
    }

    /// <summary>
    /// Returns free space without marking it as used. It may replace the array, so spans taken
    /// earlier then point to the old one.
    /// </summary>
    private Span<byte> ReserveBytes(int size)
    {
        if (_bytes.Length - _length < size)
            Array.Resize(ref _bytes, Math.Max(_bytes.Length * 2, _length + size));
        return _bytes.AsSpan(_length);
    }
}
