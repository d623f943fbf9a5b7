using System.Diagnostics;
using Bench;

// "./bench [GROUP]" runs all benchmarks, or those of one group. "./bench showcase" renders an image instead.
if (args is ["showcase", .. var modelAndClip])
{
    Bench.Showcase.Showcase.Run(modelAndClip);
    return 0;
}

var groups = Benchmarks.All.Select(static benchmark => benchmark.Group).Distinct().ToArray();
if (args is [var selected])
{
    if (!groups.Contains(selected, StringComparer.OrdinalIgnoreCase))
    {
        Console.Error.WriteLine($"There is no group \"{selected}\", only {string.Join(", ", groups)} and showcase.");
        return 1;
    }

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
foreach (var group in groups)
{
    using var process = Process.Start(Environment.ProcessPath!, [typeof(Benchmarks).Assembly.Location, group]);
    process.WaitForExit();
    if (process.ExitCode != 0)
        return process.ExitCode;
}

return 0;
