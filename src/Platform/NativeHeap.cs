using System.Runtime.InteropServices;

namespace Platform;

/// <summary>The C library's memory, from which the graphics driver takes textures and targets.</summary>
public static partial class NativeHeap
{
    private const int TrimThreshold = -1;
    private const int MapThreshold = -3;
    private const int Large = 1 << 20;

    /// <summary>
    /// Gives large blocks back to the system as soon as they are free. Left alone, the library soon keeps them among small
    /// ones, and the holes that they leave only grow. To be called before a window opens.
    /// </summary>
    public static void ReturnLargeBlocks()
    {
        mallopt(MapThreshold, Large);
        mallopt(TrimThreshold, 4 * Large);
    }

    /// <summary>Gives back what is free between other blocks. Any thread.</summary>
    internal static void Trim() => malloc_trim(0);

    [LibraryImport("libc")]
    private static partial int mallopt(int option, int value);

    [LibraryImport("libc")]
    private static partial int malloc_trim(nuint pad);
}
