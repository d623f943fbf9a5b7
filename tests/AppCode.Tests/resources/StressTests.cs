using GameEngine.ResNS;

namespace AppCode.Tests.resources;

public sealed class StressTests : ResTest
{
    private const int Bundles = 600;
    private const int Requests = 2000;

    private readonly ContentServer _server = new();
    private Random _random = new(4711);

    public override void Dispose()
    {
        _server.Dispose();
        base.Dispose();
    }

    [Fact]
    public void ManyRequests_CompleteOnce_AndLeaveNoResources()
    {
        MakeContent();
        var calls = new int[Requests];
        var canceled = new bool[Requests];
        var callbacks = new ResManager.LoadFinished[Requests];
        var (loaded, failed, empty) = (0, 0, 0);
        for (var i = 0; i < Requests; i++)
        {
            var number = i;
            var path = PathOf(_random.Next(Bundles));
            callbacks[i] = result =>
            {
                calls[number]++;
                if (result.item == null)
                    failed++;
                else
                    loaded++;
                if (result.item != null && result.item.res == null)
                    empty++;
                if (result.item != null && number % 2 == 0)
                    Manager.DelRes(result.item);
                else
                    result.item?.ReleaseRef();
            };
            var kind = _random.Next(4) == 0 ? RIContentType.RICT_AB : RIContentType.RICT_AB_ASYNC_RESOBJ;
            Manager.LoadRes(new LoadParam(path, callbacks[i], pr: (LoadPriority)_random.Next(3), rict: kind));
            if (_random.Next(10) == 0)
                canceled[i] = Manager.CancelLoadRes(path, callbacks[i]) == 1;
            if (i % 10 == 0)
                _game.RunFrames();
        }

        Until(() => Enumerable.Range(0, Requests).All(i => calls[i] > 0 || canceled[i]));
        _game.RunFrames(300);
        Assert.All(Enumerable.Range(0, Requests), i => Assert.Equal(canceled[i] ? 0 : 1, calls[i]));
        Assert.Equal(0, empty);
        Assert.InRange(loaded, 1200, 1900);
        Assert.InRange(failed, 20, 600);

        WaitForEmptyPool();
    }

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    [InlineData(5)]
    public void HandlesDisposedAnytime_GetNoCallbacks_AndLeaveNoResources(int seed)
    {
        _random = new(seed);
        MakeContent(hasDownloads: false);
        var late = 0;
        var handles = new List<LoadGoItem>();
        for (var i = 0; i < Requests; i++)
        {
            var isOver = false;
            LoadGoItem? handle = null;
            Action end = () =>
            {
                late += isOver ? 1 : 0;

                // A callback can dispose other handles that wait for the same path.
                if (_random.Next(3) == 0 && handles.Count > 0)
                    handles[_random.Next(handles.Count)].Dispose();
            };
            handle = new LoadGoItem(PathOf(_random.Next(40)), _ => end(), end, () => isOver = true);
            handles.Add(handle);
            handle.StartLoad(false);
            if (_random.Next(3) == 0)
                handles[_random.Next(handles.Count)].Dispose();
            if (i % 10 == 0)
                _game.RunFrames();
        }

        _game.RunFrames(300);
        foreach (var handle in handles)
            handle.Dispose();

        Assert.Equal(0, late);
        WaitForEmptyPool();
    }

    /// <summary>Waits until the pool is empty. Bundles hold their dependencies until they are released themselves.</summary>
    private void WaitForEmptyPool() => Until(() =>
    {
        _game.Time.Advance(1);
        return Manager.LogPoolState() == "";
    });

    /// <summary>
    /// Creates bundles with shared dependencies. One in fifty is missing, one in five must be downloaded, and some downloads are damaged.
    /// </summary>
    private void MakeContent(bool hasDownloads = true)
    {
        ResManagerConfig.SetUrlPrefix(_server.Address + "/");
        var uses = new Dictionary<string, List<string>>();
        var versions = new List<string>();
        for (var i = 0; i < Bundles; i++)
        {
            var path = PathOf(i);
            if (i > 20 && i % 3 == 0)
                uses[path] = [.. Enumerable.Range(0, 1 + i % 4).Select(_ => PathOf(_random.Next(i / 4))).Distinct()];

            var content = TestBundle.Pack(Path.ChangeExtension(path, null), ("main.txt", path));
            if (i % 50 == 49)
                continue;

            if (!hasDownloads || i % 5 != 4)
            {
                Pack(path);
                continue;
            }

            versions.Add(Line(path, content, i % 2 == 0 ? 2 : 4));
            _server.Files[path] = i % 60 == 59 ? [.. content, 0] : content;
        }

        SetVersions(string.Join('\n', versions), "");
        Manager.resDepender.SetDependInfo(uses);
    }

    private static string PathOf(int index) => $"stress/{index}.assetbundle";
}
