using System.Diagnostics;
using GameEngine.ResNS;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Utils;
using TestTools;

namespace Bench.Resources;

/// <summary>Main thread time for resource loading: idle, while the cache is scanned, and during downloads.</summary>
internal static class ResourceBenchmarks
{
    private const int CachedItemCount = 5000;
    private const int FileCount = 25;
    private const int FileSize = 2 << 20;

    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("bench").FullName;
        using (var engine = new Engine(new EngineOptions { Folders = new AppFolders(folder, folder + "/package", folder + "/cache") }))
        {
            TimeHelper.Update();
            var manager = ResManager.Instance;
            Measure.ReportAtMost("resources: an idle step", Measure.Nanoseconds(manager.Update, 10_000) / 1000, "µs", 2);
            Measure.ReportAtMost("resources: allocated by an idle step", Measure.AllocatedBytes(manager.Update), "bytes", 0);
            Measure.ReportAtMost($"resources: a scan step over {CachedItemCount} items", MeasureScanStep() / 1e6, "ms", 0.1);
            MeasureDownloads(engine);
        }

        Directory.Delete(folder, recursive: true);
    }

    /// <summary>The time of a cache scan step in nanoseconds, if all scanned items have expired.</summary>
    private static double MeasureScanStep()
    {
        ResCachePool.SetUpdateParam(checkTime: -1, checkDelMaxNum: 10, checkStepTime: -1, checkStepNum: 20, clearTime: -1);
        var pool = new ResCachePool();
        for (var i = 0; i < CachedItemCount; i++)
            pool.AddResItem($"UI/Atlas/asset/{i}.assetbundle", new ResItem());

        pool.Update();
        var time = Measure.Nanoseconds(pool.Update, 10);
        ResCachePool.SetUpdateParam(checkTime: 30, checkDelMaxNum: 10, checkStepTime: 0.3f, checkStepNum: 20, clearTime: 60);
        return time;
    }

    /// <summary>
    /// Downloads, verifies, saves and opens 50 MB. The best round counts, since other load on the machine only adds time.
    /// </summary>
    private static void MeasureDownloads(Engine engine)
    {
        using var server = new ContentServer();
        ResManagerConfig.SetUrlPrefix(server.Address + "/");
        var best = double.MaxValue;
        for (var round = 0; round < 5; round++)
        {
            var versions = Enumerable.Range(0, FileCount).Select(i => AddBundle(server, $"{round}/{i}.assetbundle")).ToArray();
            GameVersionMgr.Instance.InitLoadVersion(string.Join('\n', versions));
            GameVersionMgr.Instance.MarkLoadDone();
            best = Math.Min(best, MeasureLongestFrame(engine, round));
        }

        Measure.ReportAtMost($"resources: longest frame while {FileCount * FileSize >> 20} MB are downloaded", best, "ms", 10);
    }

    /// <summary>Adds a new bundle to the server, and returns its line for the version list.</summary>
    private static string AddBundle(ContentServer server, string path)
    {
        var content = server.Files[path] = TestBundle.Pack("", ("main.bytes", new byte[FileSize]));
        return $"{path},{MD5Hash.Get(content)},{content.Length},1,2";
    }

    /// <summary>Returns the time of the longest frame while bundles are loaded, in milliseconds.</summary>
    private static double MeasureLongestFrame(Engine engine, int round)
    {
        var loaded = 0;
        for (var i = 0; i < FileCount; i++)
            ResManager.Instance.LoadRes($"{round}/{i}.assetbundle", result => loaded += result.item?.res == null ? 0 : 1);

        var longest = 0.0;
        for (var frame = 0; loaded < FileCount; frame++)
        {
            if (frame > 20_000)
                throw new TimeoutException($"{FileCount - loaded} files were not loaded.");

            var start = Stopwatch.GetTimestamp();
            engine.RunFrame();
            TimeHelper.Update();
            ResManager.Instance.Update();
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            Thread.Sleep(1);
        }

        return longest;
    }
}
