using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>The thread that runs the engine. What is for it only begins with <see cref="Assert"/>.</summary>
public static partial class MainThread
{
    /// <summary>
    /// Bytes, of which only used ones take memory. Scripts that call themselves through their library's own functions are stopped
    /// after 50 MB; the system's 8 MB would end the game before.
    /// </summary>
    public const int StackSize = 128 << 20;

    private const int StackLimit = 3;

    private static int s_id;

    /// <summary>
    /// Lets the stack of the program's first thread grow to that size, as far as the system's owner allows it. The engine runs on no
    /// other thread: GTK, which frames the window on some desktops, would refuse.
    /// </summary>
    public static void EnlargeStack()
    {
        if (getrlimit(StackLimit, out var limit) == 0 && limit.Soft < StackSize)
            setrlimit(StackLimit, limit with { Soft = Math.Min(StackSize, limit.Hard) });
    }

    /// <summary>Throws on any other thread, in debug builds.</summary>
    [Conditional("DEBUG")]
    public static void Assert([CallerMemberName] string member = "")
    {
        if (Engine.IsRunning && Environment.CurrentManagedThreadId != s_id)
            throw new InvalidOperationException($"{member} is for the main thread only.");
    }

    internal static void Claim() => s_id = Environment.CurrentManagedThreadId;

    [LibraryImport("libc")]
    private static partial int getrlimit(int kind, out Limit limit);

    [LibraryImport("libc")]
    private static partial int setrlimit(int kind, in Limit limit);

    private record struct Limit(ulong Soft, ulong Hard);
}
