using Bench;

// ./bench [GROUP]: runs every benchmark, or those of one folder. ./bench showcase draws a picture instead.
if (args is ["showcase", .. var figure])
{
    Bench.Showcase.Showcase.Run(figure);
    return;
}

foreach (var (group, run) in Benchmarks.All)
{
    if (args.Length != 0 && !group.Equals(args[0], StringComparison.OrdinalIgnoreCase))
        continue;

    // What the last one has left would be collected in the middle of this one.
    GC.Collect();
    run();
}
