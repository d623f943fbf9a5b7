using System.IO.Compression;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Base;
using Plugins.Common;
using Plugins.Utils;

namespace AppCode.Tests.boot;

public sealed class GameUpdaterTests : IDisposable
{
    private static readonly byte[] s_content = "content"u8.ToArray();

    private readonly TestGame _game = new();
    private readonly ContentServer _server = new();
    private readonly List<int> _reports = [];

    public GameUpdaterTests()
    {
        DriverConfig.urlList = new UrlList { updateUrl = _server.Address, updatePacakgeUrl = _server.Address };
        GameUpdater.simLogRespond = (code, _) => _reports.Add(code);
    }

    public void Dispose()
    {
        (DriverConfig.urlList, GameUpdater.simLogRespond) = (null, null);
        GameVersionMgr.Instance.InitLoadVersion("");
        GameVersionMgr.Instance.InitLocalVersion("");
        _game.Dispose();
        _server.Dispose();
    }

    [Theory]
    [InlineData("good", 0, 0)]
    [InlineData("unlisted", 0, 0)]
    [InlineData("wrong", 4, 1001)]
    [InlineData("missing", 8, 1006)]
    [InlineData("../outside", 2, 1002)]
    [InlineData("/tmp/vorhal-outside", 2, 1002)]
    public void UpdateFile_RejectsWrongHashesAndUnsafePaths(string path, int failure, int report)
    {
        var version = MD5Hash.Get(s_content);
        GameVersionMgr.Instance.InitLoadVersion($"good,{version},7,1\nwrong,{version},7,1\nmissing,{version},7,1\n../outside,{version},7,1");
        foreach (var name in new[] { "good", "unlisted", "outside", "/tmp/vorhal-outside" })
            _server.Files[name] = s_content;
        _server.Files["wrong"] = [1];

        var result = -1;
        Run(GameUpdater.UpdateFile(path, _ => result = 0, code => result = code));
        Assert.Equal(failure, result);
        Assert.Equal(report == 0 ? [] : [report], _reports);
        Assert.Equal(failure == 0, File.Exists(Path.Combine(FileUtils.resRoot, path)));
        Assert.Equal(path == "good", GameVersionMgr.Instance.GetLocalResVerEntry(path) != null);
    }

    [Fact]
    public void UpdateFile_Fails_WhenVersionListChangesDuringDownload()
    {
        GameVersionMgr.Instance.InitLoadVersion($"file,{MD5Hash.Get(s_content)},7,1");
        _server.Files["file"] = s_content;
        var result = -1;
        BaseCoroutineHelper.Instance.StartCoroutine(GameUpdater.UpdateFile("file", _ => result = 0, code => result = code));
        _game.RunFramesUntil(() => !_server.Requests.IsEmpty);
        GameVersionMgr.Instance.InitLoadVersion("file,newer,7,1");
        _game.RunFramesUntil(() => result >= 0);
        Assert.Equal(4, result);
        Assert.False(File.Exists(FileUtils.resRoot + "/file"));
        Assert.Null(GameVersionMgr.Instance.GetLocalResVerEntry("file"));
    }

    [Theory]
    [InlineData("updates.txt", "content", true)]
    [InlineData("updates.txt", "wrong", false)]
    [InlineData("other.txt", "content", false)]
    public void UpdatePackage_IsExtracted_OnlyIfAllHashesMatch(string listName, string content, bool isGood)
    {
        GameVersionMgr.Instance.InitLoadVersion("#pkg,updates.zip,1,100");
        _server.Files["updates.zip"] = TestBundle.Pack(
            "", ("a/b", s_content), ("c", content), (listName, $"a/b,{MD5Hash.Get(s_content)},7,1\nc,{MD5Hash.Get(s_content)},7,1"));

        var (finished, failed) = (0, 0);
        var progress = new List<float>();
        Run(GameUpdater.DownloadPkgAndUpdate(
            "updates.zip", (string _, bool _) => finished++, () => failed++, (float total, float _, bool _) => progress.Add(total)));
        Assert.Equal(isGood ? (1, 0) : (0, 1), (finished, failed));
        Assert.Equal(isGood ? [] : [1002], _reports);
        Assert.Equal(isGood, File.Exists(FileUtils.resRoot + "/a/b"));
        Assert.Equal(isGood, GameVersionMgr.Instance.GetLocalVersionEntry("updates.zip") != null);
        Assert.Equal(isGood ? 1 : 0.7f, progress[^1], 0.001f);

        // Progress after the download: one step for each of the files, one for all of them, and two for saving the versions.
        Assert.Equal(isGood ? 5 : 0, progress.Count(static total => total > 0.7f));
    }

    [Fact]
    public void ExtractAllEx_SkipsPathsOutsideFolder()
    {
        var folder = _game.Engine.Folders.Persistent + "/out";
        using var zip = new ZipArchive(new MemoryStream(TestBundle.Pack("", ("../x", "x"), ("/y", "y"), ("a/../z", "z"), ("left", "l"))));
        var progress = new List<float>();
        zip.ExtractAllEx(folder, progress.Add, new HashSet<string> { "left" });
        Assert.Equal([folder + "/z"], Directory.GetFiles(folder));
        Assert.False(File.Exists(folder + "/../x"));
        Assert.Equal([0.25f, 1], progress);
        Assert.Null(zip.GetEntryStrContent("Left"));
    }

    [Fact]
    public void ClearCaching_KeepsNewestVersionOfEachBundle()
    {
        foreach (var (name, day) in new[] { ("1", 1), ("2", 3), ("3", 2) })
            Directory.SetCreationTimeUtc(Directory.CreateDirectory($"{BundleCache.Folder}/a/{name}").FullName, new DateTime(2026, 1, day, 0, 0, 0, DateTimeKind.Utc));
        GameUpdater.ClearCaching(2);
        Assert.Equal([BundleCache.Folder + "/a/2"], Directory.GetDirectories(BundleCache.Folder + "/a"));
        GameUpdater.ClearCaching(1);
        Assert.False(Directory.Exists(BundleCache.Folder));
        GameUpdater.ClearCaching(0);
    }

    private void Run(System.Collections.IEnumerator task)
    {
        var running = BaseCoroutineHelper.Instance.StartCoroutine(task);
        _game.RunFramesUntil(() => running.IsDone);
    }
}
