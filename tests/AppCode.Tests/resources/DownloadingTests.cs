using GameEngine.ResNS;
using GameEngine.UpdateSys;
using Plugins.Common;
using Plugins.Utils;

namespace AppCode.Tests.resources;

public sealed class DownloadingTests : ResTest
{
    private readonly ContentServer _server = new();
    private readonly byte[] _bundle = TestBundle.Pack("a", ("a.txt", "from the server"));

    public DownloadingTests() => ResManagerConfig.SetUrlPrefix(_server.Address + "/{0}/");

    private string Saved => Path.Combine(FileUtils.resRoot, "a.assetbundle");

    public override void Dispose()
    {
        DriverConfig.urlList = null;
        _server.Dispose();
        base.Dispose();
    }

    [Theory]
    [InlineData(2, true)]
    [InlineData(13, true)]
    [InlineData(4, false)]
    [InlineData(25, false)]
    public void ListedFile_IsDownloadedOnce(int type, bool isSaved)
    {
        Serve(type, _bundle);
        Assert.Equal("from the server", Load());
        Assert.Equal("from the server", Load());

        Assert.Single(_server.Requests);
        Assert.Equal(isSaved, File.Exists(Saved));
        Assert.Equal(isSaved, GameVersionMgr.Instance.GetLocalResV("a.assetbundle", out _));
    }

    [Theory]
    [InlineData(2)]
    [InlineData(4)]
    public void CorruptDownload_IsRejected_AndRetried(int type)
    {
        var changed = (byte[])_bundle.Clone();
        changed[^1] ^= 1;
        Serve(type, _bundle, sent: changed);
        Assert.Null(Load());
        Assert.False(File.Exists(Saved));
        Assert.True(HasLogged("Download Res not correct a.assetbundle"));

        Serve(type, _bundle);
        Assert.Equal("from the server", Load());
    }

    [Fact]
    public void WrongContent_SwitchesToBackupServer()
    {
        using var main = new ContentServer();
        DriverConfig.urlList = new UrlList { useBackup = $"{main.Address}|{_server.Address}" };
        ResManagerConfig.SetUrlPrefix(main.Address + "/{0}/");
        var names = Enumerable.Range(0, 6).Select(static i => i + ".assetbundle").ToArray();
        SetVersions(string.Join('\n', names.Select(name => Line(name, _bundle, 2))), "");
        foreach (var name in names)
        {
            var path = $"{MD5Hash.Get(_bundle)}/{name}";
            (main.Files[path], _server.Files[path]) = ("a page"u8.ToArray(), _bundle);
        }

        // Some responses of the main server arrive after the switch to the backup.
        var loaded = new List<bool>();
        foreach (var name in names)
            Manager.SimLoadRes(name, asset => loaded.Add(asset != null));
        Until(() => loaded.Count == names.Length);
        Assert.DoesNotContain(false, loaded);
    }

    [Fact]
    public void FailedMainServer_IsNotUsedAgain()
    {
        DriverConfig.urlList = new UrlList { useBackup = $"http://nowhere.test|{_server.Address}", m_UseBackupCount = 3 };
        ResManagerConfig.SetUrlPrefix("http://nowhere.test/{0}/");
        Serve(2, _bundle);
        Assert.Equal("from the server", Load());
    }

    [Fact]
    public void DownloadFromOldVersionList_IsUsed_ButNotSaved()
    {
        Serve(2, _bundle);
        string? text = null;
        Manager.SimLoadRes("a.assetbundle", asset => text = ((TextAsset)asset!).Text);
        Until(() => !_server.Requests.IsEmpty);
        SetVersions("a.assetbundle,newer,1,1,2", "");
        Until(() => text != null);
        Assert.Equal("from the server", text);
        Assert.False(File.Exists(Saved));
        Assert.False(GameVersionMgr.Instance.GetLocalResV("a.assetbundle", out _));
    }

    [Fact]
    public void ModifiedLocalFile_IsReplaced()
    {
        Serve(1, _bundle);
        SetVersions(Line("a.assetbundle", _bundle, 1), Line("a.assetbundle", _bundle, 1));
        var changed = (byte[])_bundle.Clone();
        changed[50] ^= 1;
        FileUtils.CreateBinFile(Saved, changed);

        Assert.Equal("from the server", Load());
        Assert.Equal(_bundle, File.ReadAllBytes(Saved));
        Assert.True(HasLogged("a.assetbundle has changed on the disk and is downloaded again"));
        Assert.Equal("from the server", Load());
        Assert.Single(_server.Requests);
    }

    [Fact]
    public void DamagedCacheEntry_IsDownloadedAgain()
    {
        Serve(4, _bundle);
        Assert.Equal("from the server", Load());
        File.WriteAllText(Directory.GetFiles(BundleCache.Folder, "data", SearchOption.AllDirectories).Single(), "half");
        Assert.Equal("from the server", Load());
    }

    [Fact]
    public void UpToDateLocalFile_IsNotDownloaded()
    {
        Serve(2, _bundle);
        SetVersions(Line("a.assetbundle", _bundle, 2), Line("a.assetbundle", _bundle, 2));
        File.WriteAllBytes(Path.Combine(Package, "a.assetbundle"), _bundle);

        Assert.Equal("from the server", Load());
        Assert.Empty(_server.Requests);
    }

    [Theory]
    [InlineData("../out.assetbundle")]
    [InlineData("x/../../out.assetbundle")]
    public void SavePDRes_RejectsPathsOutsideRoot(string path)
    {
        Assert.False(Manager.resVersion.SavePDRes(path, MD5Hash.Get(_bundle), _bundle));
        Assert.False(File.Exists(Path.Combine(FileUtils.root, "out.assetbundle")));
        Assert.True(HasLogged("SavePDRes Failed " + path));
    }

    [Theory]
    [InlineData("http://s/{0}/a b", "http://s/v1/a%20b")]
    [InlineData("http://s/a", "http://s/a")]
    [InlineData("http://s/{1}", "http://s/%7B1%7D")]
    public void CreateURDownloadUrl_InsertsVersion(string url, string expected) =>
        Assert.Equal(expected, ResDownloadHelper.CreateURDownloadUrl(url, "v1"));

    [Fact]
    public void PrepareRes_SavesFiles_AndRemembersFailures()
    {
        Serve(2, _bundle);
        var other = TestBundle.Pack("b", ("b.txt", "b"));
        SetVersions($"{Line("a.assetbundle", _bundle, 2)}\n{Line("b.assetbundle", other, 3)}", "");
        Manager.PrepareRes("lost.assetbundle");
        Manager.PrepareRes("b.assetbundle");
        Manager.PrepareRes("a.assetbundle");
        Until(() => File.Exists(Saved) && Manager.GetFailedPrepareResFiles().Length == 1);

        Assert.Equal(["b.assetbundle"], Manager.GetFailedPrepareResFiles());
        Assert.True(HasLogged("lost.assetbundle is not exist on version file, skip download"));
        Until(() => GameVersionMgr.Instance.GetLocalResV("a.assetbundle", out _));
        Manager.PrepareRes("a.assetbundle");
        _game.RunFrames(2);
        Assert.True(HasLogged("a.assetbundle is already exist, skip download"));

        _server.Files[MD5Hash.Get(other) + "/b.assetbundle"] = other;
        Manager.RetryFailedPrepare();
        Until(() => GameVersionMgr.Instance.GetLocalResV("b.assetbundle", out _));
        Assert.Empty(Manager.GetFailedPrepareResFiles());
    }

    [Fact]
    public void NetFileRequests_AreShared_AndReportFailures()
    {
        var calls = new List<string>();
        var files = new ResNetFileHelper(_server.Address + "/", 2);
        ResNetFileHelper.OnResNetFileLoaded canceled = _ => calls.Add("gone");
        _server.Files["a"] = [1, 2];
        files.SetNetLoadedCallback((name, bytes) => calls.Add($"all {name} {bytes?.Length}"));
        files.GetFileContent("a", bytes => calls.Add($"first {bytes?.Length}"));
        files.GetFileContent("a", _ => throw new InvalidOperationException("oops"));
        files.GetFileContent("a", canceled);
        files.GetFileContent("a", bytes => calls.Add($"second {bytes?.Length}"));
        files.GetFileContent("lost", bytes => calls.Add($"lost {bytes?.Length}"));
        files.GetFileContent("b", canceled);
        files.CancelGetFileContent("a", canceled);
        files.CancelGetFileContent("b", canceled);
        Assert.Equal(2, files.GetAllTaskNum());
        files.Update();
        Until(() => calls.Count == 3);
        files.Update();
        Until(() => files.GetAllTaskNum() == 0);

        Assert.Equal(["all a 2", "first 2", "second 2", "all lost ", "lost "], calls);
        Assert.Equal(["a", "lost"], _server.Requests);
    }

    private void Serve(int type, byte[] listed, byte[]? sent = null)
    {
        SetVersions(Line("a.assetbundle", listed, type), "");
        _server.Files[MD5Hash.Get(listed) + "/a.assetbundle"] = sent ?? listed;
    }

    /// <summary>Loads without the cache.</summary>
    private string? Load()
    {
        string? text = null;
        var task = Manager.SimLoadRes("a.assetbundle", asset => text = asset is TextAsset found ? found.Text : null);
        Until(() => task.IsDone);
        return text;
    }
}
