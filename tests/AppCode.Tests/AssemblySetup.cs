// The client layer's managers are process-wide, so its tests run one after another.
[assembly: CollectionBehavior(DisableTestParallelization = true)]
