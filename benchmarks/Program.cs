using System.Diagnostics;
using Bench;

// ./bench [GROUP]: runs every benchmark, or those of one folder. ./bench showcase draws a picture instead.
if (args is ["showcase", .. var figure])
{
    Bench.Showcase.Showcase.Run(figure);
    return 0;
}

if (args is [var chosen])
{
    GameConsole.Output = null;
    foreach (var (group, run) in Benchmarks.All)
    {
        if (!group.Equals(chosen, StringComparison.OrdinalIgnoreCase))
            continue;

        // What the last one has left would be collected in the middle of this one.
        GC.Collect();
        run();
    }

    return 0;
}

// Each group has a process of its own: the larger the memory that others have left, the longer its collections hold up a frame.
foreach (var group in Benchmarks.All.Select(static benchmark => benchmark.Group).Distinct())
{
    using var process = Process.Start(Environment.ProcessPath!, [typeof(Benchmarks).Assembly.Location, group]);
    process.WaitForExit();
    if (process.ExitCode != 0)
        return process.ExitCode;
}

return 0;
