using System.Runtime;

namespace Platform;

/// <summary>Gives back what assets hold that nothing refers to any more. Frame tasks can wait for it.</summary>
public static class AssetMemory
{
    /// <summary>Collects beside the game, which goes on meanwhile.</summary>
    public static IWaitable CollectUnused() => new Collection(Task.Run(static () =>
    {
        var last = LastCollection();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);

        // The call returns when the collection begins, and nothing tells of its end.
        while (LastCollection() == last)
            Thread.Sleep(10);
        ReturnMemory();
    }));

    /// <summary>Also closes the large holes that pictures and models have left. All threads stand still meanwhile.</summary>
    public static IWaitable CompactUnused() => new Collection(Task.Run(static () =>
    {
        GCSettings.LargeObjectHeapCompactionMode = GCLargeObjectHeapCompactionMode.CompactOnce;
        GC.Collect();
        ReturnMemory();
    }));

    /// <summary>The number of the last full collection that has ended, of either kind.</summary>
    private static long LastCollection() =>
        Math.Max(GC.GetGCMemoryInfo(GCKind.Background).Index, GC.GetGCMemoryInfo(GCKind.FullBlocking).Index);

    private static void ReturnMemory()
    {
        GC.WaitForPendingFinalizers();
        NativeHeap.Trim();
    }

    private sealed class Collection(Task work) : IWaitable
    {
        public bool IsDone => work.IsCompleted;
    }
}
