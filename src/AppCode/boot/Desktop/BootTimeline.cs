using System.Diagnostics;

namespace Plugins.Common;

/// <summary>Prints when the start reaches its stages, for those who measure it.</summary>
internal static class BootTimeline
{
    private static TimeSpan? s_beforeEngine;

    /// <summary>Prints from now on, with the time since the program's start.</summary>
    public static void Show()
    {
        using var program = Process.GetCurrentProcess();
        var clock = Engine.Current.Clock;
        s_beforeEngine = clock.UtcNow - program.StartTime - TimeSpan.FromSeconds(clock.RealSeconds);
        Mark("engine runs");
    }

    public static void Mark(string stage)
    {
        if (s_beforeEngine is not { } before)
            return;

        var clock = Engine.Current.Clock;
        var seconds = before.TotalSeconds + clock.RealSeconds;
        GameConsole.Log($"[start] {seconds:0.00} s, frame {clock.FrameCount}: {stage}");
    }
}
