using System.Runtime;

namespace Platform;

/// <summary>Frees the memory of assets that nothing refers to anymore. Coroutines can wait for it.</summary>
public static class AssetMemory
{
    /// <summary>Runs a full garbage collection in the background.</summary>
    public static IWaitable CollectGarbage() => new PendingCollection(Task.Run(static () =>
    {
        var last = GetLastCollectionIndex();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);

        // GC.Collect returns as soon as the collection begins, and no event reports its end.
        while (GetLastCollectionIndex() == last)
            Thread.Sleep(10);
        ReleaseNativeMemory();
    }));

    /// <summary>
    /// Runs a full garbage collection that also compacts the large object heap, where images and models leave holes. Blocks all threads.
    /// </summary>
    public static IWaitable CollectAndCompact() => new PendingCollection(Task.Run(static () =>
    {
        GCSettings.LargeObjectHeapCompactionMode = GCLargeObjectHeapCompactionMode.CompactOnce;
        GC.Collect();
        ReleaseNativeMemory();
    }));

    /// <summary>Index of the last completed full collection, whether in the background or blocking.</summary>
    private static long GetLastCollectionIndex() =>
        Math.Max(GC.GetGCMemoryInfo(GCKind.Background).Index, GC.GetGCMemoryInfo(GCKind.FullBlocking).Index);

    private static void ReleaseNativeMemory()
    {
        GC.WaitForPendingFinalizers();
        NativeHeap.Trim();
    }

    private sealed class PendingCollection(Task task) : IWaitable
    {
        public bool IsDone => task.IsCompleted;
    }
}
