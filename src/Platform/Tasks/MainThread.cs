using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>The thread that runs the engine. What is for it only begins with <see cref="Assert"/>.</summary>
public static class MainThread
{
    /// <summary>
    /// Bytes, of which only used ones take memory. Scripts that call themselves through their library's own functions are stopped
    /// after 50 MB; the system's 8 MB would end the game before.
    /// </summary>
    private const int StackSize = 128 << 20;

    private static int s_id;

    /// <summary>Runs a program on a thread that can carry the engine and its scripts.</summary>
    public static int Run(Func<int> program)
    {
        var exitCode = 0;
        var thread = new Thread(() => exitCode = program(), StackSize);
        thread.Start();
        thread.Join();
        return exitCode;
    }

    /// <summary>Throws on any other thread, in debug builds.</summary>
    [Conditional("DEBUG")]
    public static void Assert([CallerMemberName] string member = "")
    {
        if (Engine.IsRunning && Environment.CurrentManagedThreadId != s_id)
            throw new InvalidOperationException($"{member} is for the main thread only.");
    }

    internal static void Claim() => s_id = Environment.CurrentManagedThreadId;
}
