using System.Diagnostics;
using System.Globalization;
using System.Runtime.Versioning;

namespace Plugins.Common;

/// <summary>Prints when the start reaches its stages, for those who measure it.</summary>
internal static class BootTimeline
{
    private static TextWriter? s_output;
    private static double s_beforeEngine;

    /// <summary>Prints from now on; times count from the program's start.</summary>
    public static void Show(TextWriter output)
    {
        using var program = Process.GetCurrentProcess();
        var clock = Engine.Current.Clock;
        var start = OperatingSystem.IsLinux() ? FirstThreadOf(program) : program.StartTime;
        s_beforeEngine = (clock.UtcNow - start).TotalSeconds - clock.RealSeconds;
        s_output = output;
        Mark("window open");
    }

    public static void Mark(string stage)
    {
        var clock = Engine.Current.Clock;
        if (s_output != null)
        {
            GameConsole.Print(s_output, string.Create(
                CultureInfo.InvariantCulture, $"{s_beforeEngine + clock.RealSeconds,5:0.00} s  frame {clock.FrameCount,2}  {stage}"));
        }
    }

    /// <summary>
    /// A script that became this program has left it the time of its own start, but not its threads. Only the oldest is asked: others
    /// may end meanwhile.
    /// </summary>
    [SupportedOSPlatform("linux")]
    private static DateTime FirstThreadOf(Process program) =>
        program.Threads.Cast<ProcessThread>().Where(thread => thread.Id != program.Id).MinBy(static thread => thread.Id)!.StartTime;
}
