using Microsoft.Win32.SafeHandles;

namespace Platform;

/// <summary>Content of a file in a bundle, in memory or on disk. Thread-safe.</summary>
internal sealed class FileBytes
{
    private const int ChunkSize = 1 << 16;

    private readonly byte[] _bytes = [];
    private readonly SafeFileHandle? _fileHandle;
    private readonly long _startOffset;

    public FileBytes(byte[] bytes) => (_bytes, Length) = (bytes, bytes.Length);

    /// <param name="startOffset">Byte offset of the content in the file on disk.</param>
    public FileBytes(SafeFileHandle fileHandle, long startOffset, int length) =>
        (_fileHandle, _startOffset, Length) = (fileHandle, startOffset, length);

    public int Length { get; }

    /// <summary>Reads from an offset until the buffer is full or the content ends. Returns the number of bytes read.</summary>
    public int Read(int offset, Span<byte> buffer)
    {
        var count = Math.Min(buffer.Length, Length - offset);
        if (_fileHandle != null)
            return RandomAccess.Read(_fileHandle, buffer[..count], _startOffset + offset);

        _bytes.AsSpan(offset, count).CopyTo(buffer);
        return count;
    }

    public uint ComputeChecksum()
    {
        var (buffer, checksum) = (new byte[ChunkSize], 0u);
        for (var offset = 0; offset < Length;)
        {
            var count = Read(offset, buffer);
            if (count == 0)
                break;

            checksum = Crc32.Compute(buffer.AsSpan(0, count), checksum);
            offset += count;
        }

        return checksum;
    }

    public byte[] ToArray()
    {
        if (_fileHandle == null)
            return _bytes;

        var bytes = new byte[Length];
        return bytes[..Read(0, bytes)];
    }
}
