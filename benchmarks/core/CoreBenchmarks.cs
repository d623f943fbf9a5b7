using System.Runtime.CompilerServices;
using GameEngine.Utils;
using Plugins.Base;

namespace Bench.core;

/// <summary>Measures functions that are called thousands of times per frame, as a multiple of the time of a plain method call.</summary>
internal static class CoreBenchmarks
{
    private const int CallCount = 1000;

    private static float s_sum;

    public static void Run()
    {
        var plain = Time(static () =>
        {
            for (var i = 0; i < CallCount; i++)
                Add(i);
        });

        BaseLogger.currentLogLevels = BaseLogger.AllLevels & ~(int)LogLevel.INFO;
        Report("disabled log call", plain, 2, static () =>
        {
            for (var i = 0; i < CallCount; i++)
                GameLogger.Info("text {0} {1}", i, "more");
        });

        var events = new EventController();
        events.AddEventListener("light", Add);
        events.AddEventListener("light", Add);
        Report("event with two listeners", plain, 10, () =>
        {
            for (var i = 0; i < CallCount; i++)
                events.TriggerEvent("light", 1.5f);
        });
    }

    /// <param name="goal">The maximum time, as a multiple of a plain method call.</param>
    private static void Report(string name, double plain, double goal, Action calls)
    {
        Measure.ReportAtMost(name, Time(calls) / plain, "plain calls", goal);
        Measure.ReportAtMost(name + ": allocated", Measure.AllocatedBytes(calls), "bytes", 0);
    }

    private static double Time(Action calls) => Measure.Nanoseconds(calls, CallCount);

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void Add(float value) => s_sum += value;
}
