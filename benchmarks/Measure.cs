using System.Diagnostics;
using System.Runtime;

namespace Bench;

/// <summary>Times code and prints one line a figure: name, value, unit, goal and verdict, separated by tabs.</summary>
internal static class Measure
{
    private static readonly TimeSpan s_settling = TimeSpan.FromMilliseconds(300);

    /// <summary>The median time of one call in nanoseconds, over rounds that are long enough for the clock.</summary>
    public static double Nanoseconds(Action action, int callsPerRound, int rounds = 21)
    {
        WarmUp(action);
        return Median(Enumerable.Range(0, rounds).Select(_ => Time(action, callsPerRound) / callsPerRound));
    }

    /// <summary>
    /// How many times as long one action takes as another, as the median over rounds. They take turns, so that whatever else runs
    /// on the machine slows both.
    /// </summary>
    public static double Ratio(Action action, Action other, int callsPerRound, int rounds = 41)
    {
        WarmUp(action);
        WarmUp(other);
        return Median(Enumerable.Range(0, rounds).Select(_ => Time(action, callsPerRound) / Time(other, callsPerRound)));
    }

    /// <summary>Bytes that one call allocates on this thread, after warming up.</summary>
    public static double AllocatedBytes(Action action, int calls = 100)
    {
        WarmUp(action);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < calls; i++)
            action();
        return (GC.GetAllocatedBytesForCurrentThread() - before) / (double)calls;
    }

    /// <summary>Until nothing more is compiled: the runtime compiles what runs often anew, twice and a moment later.</summary>
    public static void WarmUp(Action action)
    {
        var (start, compiled) = (Stopwatch.GetTimestamp(), JitInfo.GetCompiledMethodCount());
        while (Stopwatch.GetElapsedTime(start) < s_settling)
        {
            action();
            if (JitInfo.GetCompiledMethodCount() is var count && count != compiled)
                (start, compiled) = (Stopwatch.GetTimestamp(), count);
        }
    }

    public static double Median(IEnumerable<double> times)
    {
        var sorted = times.Order().ToArray();
        return sorted[sorted.Length / 2];
    }

    /// <summary>Prints a figure that is good when it is at most the goal.</summary>
    public static void ReportAtMost(string name, double value, string unit, double goal) =>
        Report(name, value, unit, $"<= {goal:0.###}", value <= goal);

    /// <summary>Prints a figure that is good when it is at least the goal.</summary>
    public static void ReportAtLeast(string name, double value, string unit, double goal) =>
        Report(name, value, unit, $">= {goal:0.###}", value >= goal);

    /// <summary>Nanoseconds of all calls together.</summary>
    private static double Time(Action action, int calls)
    {
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < calls; i++)
            action();
        return Stopwatch.GetElapsedTime(start).TotalNanoseconds;
    }

    private static void Report(string name, double value, string unit, string goal, bool good) =>
        Console.WriteLine($"{name}\t{value:0.###}\t{unit}\t{goal}\t{(good ? "ok" : "short")}");
}
