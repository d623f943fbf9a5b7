using System.Runtime.CompilerServices;

namespace Platform.Tests.Bundles;

public class AssetMemoryTests
{
    [Fact]
    public void CollectUnused_FreesWhatIsForgotten_AndStopsNobody()
    {
        // A small heap would be done with before a collection beside the game had begun.
        var held = Enumerable.Range(0, 2000).Select(static _ => new byte[50_000]).ToArray();
        GC.Collect();
        var forgotten = MakePicture();
        var lastStop = GC.GetGCMemoryInfo(GCKind.FullBlocking).Index;

        var work = AssetMemory.CollectUnused();
        Assert.True(SpinWait.SpinUntil(() => work.IsDone, 10_000));

        Assert.False(forgotten.IsAlive);
        Assert.Equal(lastStop, GC.GetGCMemoryInfo(GCKind.FullBlocking).Index);
        GC.KeepAlive(held);
    }

    /// <summary>So large that only a full collection finds it.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference MakePicture() => new(new byte[1 << 20]);
}
