using System.Runtime.CompilerServices;

namespace Platform.Tests.Bundles;

public class AssetMemoryTests
{
    [Fact]
    public void CollectUnused_FreesUnreferencedAssets_WithoutBlocking()
    {
        // With a small heap, the runtime would choose a blocking collection.
        var otherObjects = Enumerable.Range(0, 2000).Select(static _ => new byte[50_000]).ToArray();
        GC.Collect();
        var unreferenced = MakeLargeObject();
        var lastStop = GC.GetGCMemoryInfo(GCKind.FullBlocking).Index;

        var work = AssetMemory.CollectGarbage();
        Assert.True(SpinWait.SpinUntil(() => work.IsDone, 10_000));

        Assert.False(unreferenced.IsAlive);
        Assert.Equal(lastStop, GC.GetGCMemoryInfo(GCKind.FullBlocking).Index);
        GC.KeepAlive(otherObjects);
    }

    /// <summary>Large objects are only collected by a full collection.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference MakeLargeObject() => new(new byte[1 << 20]);
}
