using Microsoft.Win32.SafeHandles;

namespace Platform;

/// <summary>The bytes of a file inside a bundle: in memory, or where they are on the disk. Any thread.</summary>
internal sealed class FileBytes
{
    private const int Part = 1 << 16;

    private readonly byte[] _memory = [];
    private readonly SafeFileHandle? _disk;
    private readonly long _start;

    public FileBytes(byte[] memory) => (_memory, Length) = (memory, memory.Length);

    /// <param name="start">Their place in the disk's file.</param>
    public FileBytes(SafeFileHandle disk, long start, int length) => (_disk, _start, Length) = (disk, start, length);

    public int Length { get; }

    /// <summary>Fills what it can from a place on; returns how much.</summary>
    public int Read(int place, Span<byte> into)
    {
        var count = Math.Min(into.Length, Length - place);
        if (_disk != null)
            return RandomAccess.Read(_disk, into[..count], _start + place);

        _memory.AsSpan(place, count).CopyTo(into);
        return count;
    }

    public uint ComputeChecksum()
    {
        var (part, checksum) = (new byte[Part], 0u);
        for (var place = 0; place < Length;)
        {
            var count = Read(place, part);
            if (count == 0)
                break;

            checksum = Crc32.Of(part.AsSpan(0, count), checksum);
            place += count;
        }

        return checksum;
    }

    public byte[] ToArray()
    {
        if (_disk == null)
            return _memory;

        var bytes = new byte[Length];
        return bytes[..Read(0, bytes)];
    }
}
