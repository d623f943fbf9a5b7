using System.Diagnostics;
using System.Globalization;
using System.Runtime.Versioning;

namespace Plugins.Common;

/// <summary>Prints the elapsed time at each startup stage.</summary>
internal static class BootTimeline
{
    private static TextWriter? s_output;
    private static double s_secondsBeforeEngine;

    /// <summary>Starts printing. Times are relative to the start of the process.</summary>
    public static void Start(TextWriter output)
    {
        using var program = Process.GetCurrentProcess();
        var clock = Engine.Current.Clock;
        var start = OperatingSystem.IsLinux() ? GetFirstThreadStartTime(program) : program.StartTime;
        s_secondsBeforeEngine = (clock.UtcNow - start).TotalSeconds - clock.RealSeconds;
        s_output = output;
        Mark("window open");
    }

    public static void Mark(string stage)
    {
        var clock = Engine.Current.Clock;
        if (s_output != null)
        {
            GameConsole.Print(s_output, string.Create(
                CultureInfo.InvariantCulture, $"{s_secondsBeforeEngine + clock.RealSeconds,5:0.00} s  frame {clock.FrameCount,2}  {stage}"));
        }
    }

    /// <summary>
    /// The start time of the oldest thread except the main one. If a script started the game with exec, the main thread has the script's
    /// start time. Only one thread is queried, since the others may have ended.
    /// </summary>
    [SupportedOSPlatform("linux")]
    private static DateTime GetFirstThreadStartTime(Process process) =>
        process.Threads.Cast<ProcessThread>().Where(thread => thread.Id != process.Id).MinBy(static thread => thread.Id)!.StartTime;
}
