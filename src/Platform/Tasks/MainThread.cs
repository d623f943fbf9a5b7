using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>The thread that runs the engine. What is for it only begins with <see cref="Assert"/>.</summary>
public static class MainThread
{
    private static int s_id;

    /// <summary>Throws on any other thread, in debug builds.</summary>
    [Conditional("DEBUG")]
    public static void Assert([CallerMemberName] string member = "")
    {
        if (Engine.IsRunning && Environment.CurrentManagedThreadId != s_id)
            throw new InvalidOperationException($"{member} is for the main thread only.");
    }

    internal static void Claim() => s_id = Environment.CurrentManagedThreadId;
}
