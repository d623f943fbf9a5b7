using System.Diagnostics;
using Bench;

// "./bench [GROUP]" runs all benchmarks, or those of one group. "./bench showcase" renders an image instead.
if (args is ["showcase", .. var modelAndClip])
{
    Bench.Showcase.Showcase.Run(modelAndClip);
    return 0;
}

if (args is [var selected])
{
    GameConsole.Output = null;
    foreach (var (group, run) in Benchmarks.All)
    {
        if (!group.Equals(selected, StringComparison.OrdinalIgnoreCase))
            continue;

        // Otherwise the garbage of the previous benchmark would be collected during this one.
        GC.Collect();
        run();
    }

    return 0;
}

// Each group runs in its own process, as garbage collections take longer with a larger heap.
foreach (var group in Benchmarks.All.Select(static benchmark => benchmark.Group).Distinct())
{
    using var process = Process.Start(Environment.ProcessPath!, [typeof(Benchmarks).Assembly.Location, group]);
    process.WaitForExit();
    if (process.ExitCode != 0)
        return process.ExitCode;
}

return 0;
