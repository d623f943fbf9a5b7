using System.Diagnostics;
using System.Runtime;

namespace Bench;

/// <summary>Measures code, and prints a line per result: name, value, unit, goal and verdict, separated by tabs.</summary>
internal static class Measure
{
    /// <summary>The JIT is considered done if it has compiled no method for this long.</summary>
    private static readonly TimeSpan s_quietTime = TimeSpan.FromMilliseconds(300);

    /// <summary>The median time of a call in nanoseconds.</summary>
    /// <remarks>Each round makes enough calls for the resolution of the clock.</remarks>
    public static double Nanoseconds(Action action, int callsPerRound, int rounds = 21)
    {
        WarmUp(action);
        return Median(Enumerable.Range(0, rounds).Select(_ => Time(action, callsPerRound) / callsPerRound));
    }

    /// <summary>The median ratio between the times of two actions.</summary>
    /// <remarks>They alternate so that other load on the machine affects both.</remarks>
    public static double Ratio(Action action, Action other, int callsPerRound, int rounds = 41)
    {
        WarmUp(action);
        WarmUp(other);
        return Median(Enumerable.Range(0, rounds).Select(_ => Time(action, callsPerRound) / Time(other, callsPerRound)));
    }

    /// <summary>Bytes that a call allocates on this thread, after warming up.</summary>
    public static double AllocatedBytes(Action action, int calls = 100)
    {
        WarmUp(action);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < calls; i++)
            action();
        return (GC.GetAllocatedBytesForCurrentThread() - before) / (double)calls;
    }

    /// <summary>Runs until the JIT is done: tiered compilation recompiles hot methods twice, in the background.</summary>
    public static void WarmUp(Action action)
    {
        var (start, compiled) = (Stopwatch.GetTimestamp(), JitInfo.GetCompiledMethodCount());
        while (Stopwatch.GetElapsedTime(start) < s_quietTime)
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

    /// <summary>Prints a result that should not exceed the goal.</summary>
    public static void ReportAtMost(string name, double value, string unit, double goal) =>
        Report(name, value, unit, $"<= {goal:0.###}", value <= goal);

    /// <summary>Prints a result that should reach the goal.</summary>
    public static void ReportAtLeast(string name, double value, string unit, double goal) =>
        Report(name, value, unit, $">= {goal:0.###}", value >= goal);

    /// <summary>The total time of all calls in nanoseconds.</summary>
    private static double Time(Action action, int calls)
    {
        var start = Stopwatch.GetTimestamp();
        for (var i = 0; i < calls; i++)
            action();
        return Stopwatch.GetElapsedTime(start).TotalNanoseconds;
    }

    private static void Report(string name, double value, string unit, string goal, bool isMet) =>
        Console.WriteLine($"{name}\t{value:0.###}\t{unit}\t{goal}\t{(isMet ? "ok" : "missed")}");
}
