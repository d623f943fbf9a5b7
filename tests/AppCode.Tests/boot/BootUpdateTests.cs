using System.Text;
using AppCode.Tests.boot.Content;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Utils;

namespace AppCode.Tests.boot;

public sealed class BootUpdateTests : IDisposable
{
    private const string NewFile = "Data/New.assetbundle";
    private const string BootFile = "Driver/UDriverLoadView.assetbundle";

    private readonly BootGame _boot = new();

    public void Dispose() => _boot.Dispose();

    [Fact]
    public void ChangedFiles_AreDownloadedOnce_AndRecorded()
    {
        Publish();
        _boot.Start(checksUpdates: true);
        _boot.RunToScripts();

        Assert.Equal(_boot.Server.Files["5/" + NewFile], File.ReadAllBytes(_boot.Downloads + NewFile));
        Assert.Equal(_boot.Server.Files["5/" + BootFile], File.ReadAllBytes(_boot.Downloads + BootFile));
        Assert.True(GameVersionMgr.Instance.GetLocalResV(NewFile, out _));
        Assert.EndsWith(".77", GameDefine.GAME_VERSION);
        Assert.True(File.Exists(GameVersionMgr.GetLocalVersionFilePath()));

        _boot.Server.Requests.Clear();
        GameVersionMgr.Instance.UpdateResVersByStr("Data/JustFetched,1,2,3");
        Restart();
        Assert.Equal(["config", "5/themepark/slg/DriverVersion.txt"], _boot.Server.Requests);
        Assert.True(GameVersionMgr.Instance.GetLocalResV("Data/JustFetched", out _));

        var records = GameVersionMgr.GetLocalVersionFilePath();
        GameVersionMgr.Instance.UpdateResVersByStr("Data/AtTheEnd,1,2,3");
        _boot.Game.Engine.Dispose();
        Assert.Contains("Data/AtTheEnd", File.ReadAllText(records));
    }

    [Fact]
    public void TextFiles_CanHaveByteOrderMarksAndWindowsLineEndings()
    {
        const string BootList = "5/themepark/slg/DriverVersion.txt";
        _boot.Package.AddBundle("Driver/INContent", ("INContent.json", "\uFEFF" + Scenes.Texts));
        _boot.Package.AddBundle("Data/Loading/Loading", ("Loading.json", "\uFEFF" + Scenes.Tips));
        Publish();
        var list = Encoding.UTF8.GetString(_boot.Server.Files[BootList]);
        _boot.Server.Files[BootList] = Encoding.UTF8.GetBytes(list.Replace("\n", "\r\n\r\n") + "\r\n");
        _boot.Start(checksUpdates: true);
        _boot.RunToScripts();
        Assert.Equal("Init 80%", _boot.Texts("LoadingView")[0]);
        Assert.Contains("一条提示。", _boot.Texts("LoadingView"));
    }

    [Theory]
    [InlineData(null, "Silence(524)")]
    [InlineData("http://127.0.0.1:1", "Silence(525)")]
    public void UnreachableServer_ShowsRetryDialog(string? backup, string expectedText)
    {
        Publish();
        _boot.Server.IsDown = true;
        _boot.Start(checksUpdates: true, backup);
        _boot.RunToDialog();
        Assert.Equal(expectedText, _boot.DialogText);

        _boot.Retry();
        _boot.RunToDialog();
        _boot.Server.IsDown = false;
        _boot.Retry();
        _boot.RunToScripts();
    }

    [Fact]
    public void CaptivePortal_ShowsRetryDialog_UntilPlayerHasLoggedIn()
    {
        Publish();
        _boot.Server.LoginPage = "<html><br/></html>";
        _boot.Start(checksUpdates: true);
        _boot.RunToDialog();

        _boot.Server.LoginPage = null;
        _boot.Retry();
        _boot.RunToScripts();
    }

    [Theory]
    [InlineData(null)]
    [InlineData("<html>Please log in</html>")]
    [InlineData("Driver/Half.assetbundle,0123,4,5")]
    public void InvalidBootList_ShowsRetryDialog(string? response)
    {
        const string BootList = "5/themepark/slg/DriverVersion.txt";
        Publish();
        _boot.Server.Files.Remove(BootList, out var list);
        if (response != null)
            _boot.Server.Files[BootList] = Encoding.UTF8.GetBytes(response);
        _boot.Start(checksUpdates: true);
        _boot.Game.RunFramesUntil(() => _boot.DialogText != null && _boot.Texts("Root").Contains("25.00%"));
        Assert.Equal("BasicConfigDownloadFailedInfo(527)", _boot.DialogText);

        _boot.Server.Files[BootList] = list!;
        _boot.Retry();
        _boot.RunToScripts();
    }

    [Theory]
    [InlineData("config")]
    [InlineData("5/themepark/slg/DriverVersion.txt")]
    [InlineData("5/" + BootFile)]
    [InlineData("5/" + NewFile)]
    public void HtmlResponse_SwitchesToBackupServer(string path)
    {
        Publish();
        using var backup = new ContentServer();
        foreach (var file in _boot.Server.Files)
            backup.Files[file.Key] = file.Value;
        _boot.Server.Files[path] = "<html><br/></html>"u8.ToArray();
        _boot.Start(checksUpdates: true, backup.Address);
        _boot.RunToScripts();
        Assert.Contains(path, backup.Requests);
    }

    [Theory]
    [InlineData("themepark/slg/DriverVersion.txt")]
    [InlineData(BootFile)]
    [InlineData(NewFile)]
    public void Retry_UsesPreviousRelease_AfterRollback(string missing)
    {
        Publish();
        foreach (var (path, bytes) in _boot.Server.Files)
            _boot.Server.Files[path.Replace("5/", "4/")] = bytes;
        _boot.Server.Files.Remove("5/" + missing, out _);
        _boot.Start(checksUpdates: true);
        _boot.RunToDialog();

        _boot.Server.Files["config"] = """{ "Default": "4", "useLuajit": "0" }"""u8.ToArray();
        _boot.Retry();
        _boot.RunToScripts();
        Assert.Equal(false, LuaScriptMgr.Instance.DoString("return jit.status()")[0]);
    }

    [Theory]
    [InlineData(BootFile, "One(528)")]
    [InlineData(NewFile, "Two(531)")]
    public void CorruptDownloadOrFailedWrite_IsNotSaved_UntilRetrySucceeds(string path, string expectedText)
    {
        Publish();
        var expected = _boot.Server.Files["5/" + path];
        _boot.Server.Files["5/" + path] = [.. expected[..^1], 0];
        _boot.Start(checksUpdates: true);
        _boot.RunToDialog();
        Assert.Equal(expectedText, _boot.DialogText);
        Assert.False(File.Exists(_boot.Downloads + path));

        // Writing the file fails, since there is a folder with its name.
        _boot.Server.Files["5/" + path] = expected;
        Directory.CreateDirectory(_boot.Downloads + path);
        _boot.Retry();
        _boot.RunToDialog();
        Assert.Equal("WriteFileFailedInfo" + expectedText[3..], _boot.DialogText);

        Directory.Delete(_boot.Downloads + path);
        _boot.Retry();
        _boot.RunToScripts();
        Assert.Equal(expected, File.ReadAllBytes(_boot.Downloads + path));
    }

    [Theory]
    [InlineData(BootFile, null)]
    [InlineData(NewFile, null)]
    [InlineData(BootFile, "http://127.0.0.1:1")]
    [InlineData(NewFile, "http://127.0.0.1:1")]
    public void Retry_ReloadsFileLists_WhenServerContentChanged(string path, string? deadBackup)
    {
        var changed = Publish(" ").Files[path];
        Publish();
        _boot.Server.Files["5/" + path] = changed;
        _boot.Start(checksUpdates: true, deadBackup);
        _boot.RunToDialog();

        // The timestamps in the new bundle differ.
        var newer = Publish(" ").Files[path];
        _boot.Retry();
        _boot.RunToScripts();
        Assert.Equal(newer, File.ReadAllBytes(_boot.Downloads + path));
    }

    [Fact]
    public void InterruptedUpdate_KeepsFinishedDownloads()
    {
        _boot.Publish(static content =>
        {
            content.AddBundle("Data/New", ("New.txt", "new"));
            content.AddBundle("Data/Next", ("Next.txt", "next"));
        });
        _boot.Server.Files.Remove("5/Data/Next.assetbundle", out _);
        _boot.Start(checksUpdates: true);
        _boot.RunToDialog();
        _boot.Game.RunFrames(16 * 64);

        var saved = new GameVersionMgr();
        Assert.True(saved.InitLocalVersionBin(GameVersionMgr.GetLocalVersionFilePath()));
        Assert.True(saved.GetLocalResV(NewFile, out _));
    }

    [Fact]
    public void ExistingFile_IsNotDownloadedAgain()
    {
        Publish();
        FileUtils.CreateBinFile(_boot.Downloads + NewFile, _boot.Server.Files["5/" + NewFile]);
        _boot.Start(checksUpdates: true);
        _boot.RunToScripts();

        Assert.DoesNotContain("5/" + NewFile, _boot.Server.Requests);
        Assert.True(GameVersionMgr.Instance.GetLocalResV(NewFile, out _));
    }

    /// <summary>Boot files are downloaded again. The game's files are recognized by their content.</summary>
    [Fact]
    public void DamagedBootFileAndRecords_AreReplaced_OnNextStart()
    {
        Publish();
        _boot.Start(checksUpdates: true);
        _boot.RunToScripts();
        var expected = File.ReadAllBytes(_boot.Downloads + BootFile);
        File.WriteAllText(_boot.Downloads + BootFile, "half");
        File.WriteAllText(GameVersionMgr.GetLocalVersionFilePath(), "half");
        GameVersionMgr.Instance.InitLocalVersion("");

        // The package can be damaged as well.
        File.WriteAllText(Engine.Current.Folders.Package + "/zero.jar", "half");
        _boot.Server.Requests.Clear();
        Restart();
        Assert.Equal(expected, File.ReadAllBytes(_boot.Downloads + BootFile));
        Assert.Equal(["config", "5/themepark/slg/DriverVersion.txt", "5/" + BootFile, "5/zero.jar"], _boot.Server.Requests);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Update_UsesPackage_OrSingleFilesIfPackageIsMissing(bool hasPackage)
    {
        const string Package = "updatePackage_0_0_2";
        var file = _boot.Publish(static content =>
        {
            content.ListHeader = $"#version,2,0,0\n#pkg,{Package}.zip,1,1000\n";
            content.AddBundle("Data/New", ("New.txt", "new"));
        }).Files.Single(static file => file.Key == NewFile);
        if (hasPackage)
            _boot.Server.Files[$"packages/{Package}.zip"] = TestBundle.Pack("", (NewFile, file.Value), (Package + ".txt", ContentFolder.LineOf(file)));
        _boot.Start(checksUpdates: true);
        _boot.RunToScripts();
        Assert.Equal(file.Value, File.ReadAllBytes(_boot.Downloads + NewFile));
        Assert.Equal(!hasPackage, _boot.Server.Requests.Contains("5/" + NewFile));
        Assert.Contains("#version,2,0,0", File.ReadLines(GameVersionMgr.GetLocalVersionFilePath()));

        _boot.Server.Requests.Clear();
        Restart();
        Assert.Equal(["config", "5/themepark/slg/DriverVersion.txt"], _boot.Server.Requests);
    }

    [Fact]
    public void NewAppPackage_DeletesOldDownloads()
    {
        var file = _boot.Downloads + NewFile;
        _boot.Start(checksUpdates: true);
        FileUtils.CreateTxtFile(file, "new");
        _boot.Start(checksUpdates: true);
        Assert.True(File.Exists(file));

        // Without updates, the game only uses the package.
        _boot.Start(checksUpdates: false);
        Assert.False(File.Exists(file));

        FileUtils.CreateTxtFile(file, "new");
        _boot.Package.Add("zero.jar", "one");
        _boot.Start(checksUpdates: true);
        Assert.False(File.Exists(file));
    }

    [Fact]
    public void UndeletableDownloads_DoNotBlockStart_AndAreDeletedNextTime()
    {
        var folder = _boot.Downloads + "Data";
        _boot.Start(checksUpdates: true);
        _boot.Package.Add("zero.jar", "one");

        // Nobody can delete files in this system folder, not even root.
        Directory.CreateDirectory(_boot.Downloads);
        Directory.CreateSymbolicLink(folder, "/proc/sys/kernel/random");
        _boot.Start(checksUpdates: false);
        _boot.RunToScripts();

        Directory.Delete(folder);
        FileUtils.CreateTxtFile(folder + "/old", "");
        _boot.Start(checksUpdates: true);
        Assert.False(File.Exists(folder + "/old"));
    }

    [Fact]
    public void LargeUpdate_AsksForConfirmation_AndShowsProgress()
    {
        const string Missing = "5/Data/Next.assetbundle";
        _boot.Publish(static content =>
        {
            content.AddBundle("UI/Module/LoadingView/LoadingView", ("LoadingView.object", Scenes.LoadingView.Replace("TipsPanel", "News")));
            content.Files[NewFile] = new byte[6 << 20];
            content.Files["Data/Next.assetbundle"] = new byte[2 << 20];
        });
        _boot.Server.Files.Remove(Missing, out var next);
        _boot.Start(checksUpdates: true);
        _boot.Game.RunFramesUntil(() => _boot.Texts("LoadingView").Contains("8.0 MB?"));
        _boot.Game.RunFrames(20);
        Assert.NotNull(SceneObject.Find("News"));
        Assert.False(File.Exists(_boot.Downloads + NewFile));

        SceneObject.Find("UpdateMsgBox")!.GetInChildren<Button>()!.OnClick.Invoke();
        _boot.RunToDialog();
        Assert.Equal("6.0 / 8.0MB 75%", _boot.Texts("LoadingView")[0]);

        _boot.Server.Files[Missing] = next!;
        _boot.Retry();
        _boot.RunToScripts();
        Assert.True(File.Exists(_boot.Downloads + NewFile));
    }

    [Theory]
    [InlineData("""{ "gameReleaseVersion": "before" }""")]
    [InlineData("half")]
    public void NewRelease_DeletesOldDownloads(string marker)
    {
        Publish();
        Directory.CreateDirectory(_boot.Downloads + "old");
        var log = Directory.CreateDirectory(_boot.Game.Engine.Folders.Persistent + "/log").FullName;
        File.WriteAllText(_boot.Downloads + "UrlList_Android.txt", marker);
        _boot.Start(checksUpdates: true);
        _boot.RunToScripts();
        Assert.False(Directory.Exists(_boot.Downloads + "old"));
        Assert.True(Directory.Exists(log));
        Assert.Equal(_boot.Package.Files["UrlList_Android.txt"], File.ReadAllBytes(_boot.Downloads + "UrlList_Android.txt"));
    }

    private void Restart()
    {
        GameExtensions.ResetToDriver();
        _boot.Game.RunFramesUntil(static () => !LuaScriptMgr.IsValue());
        _boot.RunToScripts();
    }

    /// <param name="suffix">Changes the bytes of the files, but not their meaning.</param>
    private ContentFolder Publish(string suffix = "") => _boot.Publish(content =>
    {
        content.AddBundle("Data/New", ("New.txt", "new" + suffix));
        content.AddBundle("Driver/UDriverLoadView", ("UDriverLoadView.object", Scenes.BootView + " " + suffix));
    });
}
