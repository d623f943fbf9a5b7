using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Platform;

/// <summary>The thread that runs the engine.</summary>
public static partial class MainThread
{
    /// <summary>
    /// In bytes. Unused pages take no memory. Scripts that recurse through library functions
    /// are stopped at about 50 MB, but the default stack of 8 MB would overflow earlier.
    /// </summary>
    public const int StackSize = 128 << 20;

    private const int StackLimitId = 3;

    private static int s_threadId;

    /// <summary>
    /// Raises the limit of the main thread's stack to <see cref="StackSize"/>, as far as the system allows. Another thread
    /// with a larger stack is no alternative: GTK, which decorates the window on some desktops, requires the main thread.
    /// </summary>
    public static void RaiseStackLimit()
    {
        if (getrlimit(StackLimitId, out var limit) == 0 && limit.Soft < StackSize)
            setrlimit(StackLimitId, limit with { Soft = Math.Min(StackSize, limit.Hard) });
    }

    /// <summary>In debug builds, throws if called on another thread.</summary>
    [Conditional("DEBUG")]
    public static void Assert([CallerMemberName] string member = "")
    {
        if (Engine.IsRunning && Environment.CurrentManagedThreadId != s_threadId)
            throw new InvalidOperationException($"{member} is for the main thread only.");
    }

    internal static void RegisterCurrentThread() => s_threadId = Environment.CurrentManagedThreadId;

    [LibraryImport("libc")]
    private static partial int getrlimit(int kind, out ResourceLimit limit);

    [LibraryImport("libc")]
    private static partial int setrlimit(int kind, in ResourceLimit limit);

    private record struct ResourceLimit(ulong Soft, ulong Hard);
}
