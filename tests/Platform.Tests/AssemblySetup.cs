// The running engine is process-wide, so its tests run one after another.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
