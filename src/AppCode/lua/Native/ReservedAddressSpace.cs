using System.Runtime.InteropServices;

namespace LuaInterface.Native;

/// <summary>Reserved address space without memory behind it. It is released on disposal.</summary>
internal sealed partial class ReservedAddressSpace : IDisposable
{
    private const int NoAccess = 0;

    /// <summary>MAP_PRIVATE, MAP_ANONYMOUS and MAP_NORESERVE.</summary>
    private const int MappingFlags = 0x02 | 0x20 | 0x4000;

    private readonly List<(long Start, long End)> _ranges = [];

    /// <summary>Reserves space at an address that the system chooses. Returns 0 on failure.</summary>
    public long Reserve(long size)
    {
        var start = mmap(0, (nuint)size, NoAccess, MappingFlags, -1, 0);
        if (start == -1)
            return 0;

        _ranges.Add((start, start + size));
        return start;
    }

    /// <summary>Frees part of a reserved range.</summary>
    public void Release(long start, long size)
    {
        var index = _ranges.FindIndex(range => range.Start <= start && start + size <= range.End);
        var range = _ranges[index];
        _ranges.RemoveAt(index);
        munmap((nint)start, (nuint)size);
        if (range.Start < start)
            _ranges.Add((range.Start, start));
        if (start + size < range.End)
            _ranges.Add((start + size, range.End));
    }

    public void Dispose()
    {
        foreach (var (start, end) in _ranges)
            munmap((nint)start, (nuint)(end - start));
        _ranges.Clear();
    }

    [LibraryImport("libc")]
    private static partial nint mmap(nint address, nuint length, int protection, int flags, int file, nint offset);

    [LibraryImport("libc")]
    private static partial int munmap(nint address, nuint length);
}
