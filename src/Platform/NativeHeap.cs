using System.Runtime.InteropServices;

namespace Platform;

/// <summary>The C library's heap, from which the graphics driver allocates textures and render targets.</summary>
public static partial class NativeHeap
{
    private const int TrimThresholdOption = -1;
    private const int MmapThresholdOption = -3;
    private const int LargeBlockSize = 1 << 20;

    /// <summary>
    /// Makes the C library return freed blocks of 1 MB or more to the system immediately. By default, it soon places large blocks
    /// between small ones, where they leave gaps once they are freed. Call this before a window is opened.
    /// </summary>
    public static void SetAllocationThresholds()
    {
        mallopt(MmapThresholdOption, LargeBlockSize);
        mallopt(TrimThresholdOption, 4 * LargeBlockSize);
    }

    /// <summary>Returns free memory between used blocks to the system. Thread-safe.</summary>
    internal static void Trim() => malloc_trim(0);

    [LibraryImport("libc")]
    private static partial int mallopt(int option, int value);

    [LibraryImport("libc")]
    private static partial int malloc_trim(nuint pad);
}
