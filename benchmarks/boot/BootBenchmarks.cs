/*
 * Runs the steps of the version check on a generated list in a temporary folder. The list is
 * parsed, part of its files are created on the disk, and the saved versions are loaded through a
 * coroutine. Only then are the search for outdated files and the saving measured, as both work on
 * the state that the earlier steps left in the version manager.
 */
using System.Text;
using GameEngine.UpdateSys;
using Plugins.Base;
using Plugins.Utils;

namespace Bench.boot;

/// <summary>Parses, compares and saves the version lists of a large game, as at startup.</summary>
internal static class BootBenchmarks
{
    private const int LineCount = 50_000;

    /// <summary>The number of files that are on the disk instead of in the package.</summary>
    private const int DownloadedCount = 5_000;

    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("boot-bench").FullName;
        using (var engine = new Engine(new EngineOptions { Folders = new AppFolders(folder, folder, folder) }))
        {
            BaseLogger.currentLogLevels = 0;
            var list = CreateVersionList();
            var versions = GameVersionMgr.Instance;
            Measure.ReportAtMost("parsing a version list of 50,000 lines", MeasureMilliseconds(() => versions.InitLoadVersion(list)), "ms", 100);

            versions.InitLocalVersion(list);
            for (var i = 0; i < DownloadedCount; i++)
                FileUtils.CreateBinFile(ResourceFolder.GetFullPath(GetPath(i)), []);
            // Element 0 of the split list is the header, so skipping 5,001 elements leaves out the
            // header and the 5,000 files created above. The saved list starts with Figure5000.
            FileUtils.CreateTxtFile(
                ResourceFolder.GetFullPath(GameTPHelper.GetTPPath(GameCommPaths.GameVersionFilePath_localTemp)),
                string.Join('\n', list.Split('\n')[(DownloadedCount + 1)..]));
            var loading = BaseCoroutineHelper.Instance.StartCoroutine(versions.LoadBaseGameVersion());
            while (!loading.IsDone)
                engine.RunFrame();

            Measure.ReportAtMost(
                "looking for outdated files", MeasureMilliseconds(() => versions.CollectNeedToUpdateGameReses(out _, out _)), "ms", 50);
            Measure.ReportAtMost("saving the versions", MeasureMilliseconds(() =>
            {
                versions.UpdateLocalVersionFile();
                versions.WriteVersionFile();
            }), "ms", 50);
        }

        // Comes after the block that disposes the engine, which uses this folder.
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Makes one call per round, as each takes long enough for the clock. The action still runs
    /// many times, so it must be repeatable.
    /// </summary>
    private static double MeasureMilliseconds(Action action) => Measure.Nanoseconds(action, 1) / 1e6;

    private static string CreateVersionList()
    {
        var text = new StringBuilder("#version,1,0,0\n");
        for (var i = 0; i < LineCount; i++)
            text.Append($"{GetPath(i)},{MD5Hash.Get($"{i}")},{i},{i % 9000},1\n");
        return text.ToString();
    }

    /// <summary>
    /// Puts 100 files in each folder: file 12345 is "Figure12345.assetbundle" in folder 123.
    /// </summary>
    private static string GetPath(int i) => $"Data/Characters/Models/{i / 100}/Figure{i}.assetbundle";
}
