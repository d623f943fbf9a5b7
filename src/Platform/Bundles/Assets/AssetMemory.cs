using System.Runtime;

namespace Platform;

/// <summary>Gives back what assets hold that nothing refers to any more.</summary>
public static class AssetMemory
{
    /// <summary>Collects beside the game; frame tasks can wait for it.</summary>
    public static IWaitable CollectUnused() => new Collection(Task.Run(static () =>
    {
        // Pictures and models have left large holes.
        GCSettings.LargeObjectHeapCompactionMode = GCLargeObjectHeapCompactionMode.CompactOnce;
        GC.Collect();
        GC.WaitForPendingFinalizers();
        NativeHeap.Trim();
    }));

    private sealed class Collection(Task work) : IWaitable
    {
        public bool IsDone => work.IsCompleted;
    }
}
