using AppCode.Tests.net;
using AppCode.Tests.ui;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Common;
using Plugins.Utils;

namespace AppCode.Tests.boot;

public sealed class DLCManagerTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly ContentServer _server = new();
    private readonly List<string> _calls = [];

    public DLCManagerTests()
    {
        Driver.IS_MINI_PACK = true;
        DriverConfig.urlList = new UrlList { updateUrl = _server.Address };
    }

    public void Dispose()
    {
        DLCManager.Release();
        GameVersionMgr.Instance.InitLoadVersion("");
        GameVersionMgr.Instance.InitLocalVersion("");
        (Driver.IS_MINI_PACK, DriverConfig.urlList, NativeBridge.AppServices) = (false, null, null);
        _game.Dispose();
        _server.Dispose();
    }

    [Theory]
    [InlineData("5", "6", 0, 2, 19)]
    [InlineData("6", "6", -1, -1, 0)]
    [InlineData("none", "none", -1, -1, 0)]
    public void DlcFlags_DetermineStateAndSizeOfPacks(string server, string local, int first, int second, int size)
    {
        GameVersionMgr.Instance.InitLocalVersion("#config,dlcVersion:" + local);
        GameVersionMgr.Instance.InitLoadVersion($"#config,dlcFlag:{server}\na,x,9,1,11\nb,x,10,1,19\nc,x,7,1,10\nd,x,5,1,20");
        var packs = DLCManager.Instance;
        Assert.Equal((first, second, size), (packs.GetDLCState(1), packs.GetDLCState(2), packs.GetDLCSize(1)));
    }

    [Fact]
    public void UrgentPack_IsDownloadedFirst()
    {
        Publish(1, 2, 3);
        Download(1, DLCManager.DLC_DOWNLOAD_BACKGROUND);
        Download(2, DLCManager.DLC_DOWNLOAD_BACKGROUND);
        DLCManager.Instance.WaitDownloadThenExec(2, () => _calls.Add("waited"));
        Download(3, DLCManager.DLC_DOWNLOAD_PAUSE, isUrgent: true);
        Download(3, DLCManager.DLC_DOWNLOAD_PAUSE, isUrgent: true);
        Download(99, DLCManager.DLC_DOWNLOAD_PAUSE);
        _game.RunFramesUntil(() => _calls.Count(static call => call.EndsWith("done")) == 3);

        Assert.Equal(["99 failed 3", "3 done", "1 done", "2 done", "waited"], _calls.Where(static call => !call.Contains("MB") && !call.Contains('%')));
        Assert.Contains("3 0.0 / 0.0MB", _calls);
        Assert.Contains("2 100%", _calls);
        Assert.Equal(DLCManager.DLC_STATE_DOWNLOADED, DLCManager.Instance.GetDLCState(1));
        Assert.True(File.Exists(FileUtils.resRoot + "/pack1"));
        Assert.True(new GameVersionMgr().InitLocalVersionBin(GameVersionMgr.GetLocalVersionFilePath()));
        Assert.Equal(7UL, DLCManager.Instance.LocalVersionFlag);
    }

    [Fact]
    public void FailedPack_DoesNotBlockQueue_AndCanBeRetried()
    {
        Publish(1, 2);
        _server.Files.Remove("pack1", out _);
        Download(1, DLCManager.DLC_DOWNLOAD_BACKGROUND);
        Download(2, DLCManager.DLC_DOWNLOAD_BACKGROUND);
        _game.RunFramesUntil(() => _calls.Count == 2);
        Assert.Equal(["1 failed 4", "2 done"], _calls);
        Assert.Equal(DLCManager.DLC_STATE_NOTDOWNLOADED, DLCManager.Instance.GetDLCState(1));

        Download(1, DLCManager.DLC_DOWNLOAD_BACKGROUND);
        _game.RunFramesUntil(() => _calls.Count == 3);
        _server.Files["pack1"] = [1];
        Download(1, DLCManager.DLC_DOWNLOAD_BACKGROUND);
        _game.RunFramesUntil(() => _calls.Contains("1 done"));
    }

    [Fact]
    public void FailedPack_IsDownloadedAgain_WhenPlayerConfirmsRetry()
    {
        var native = new RecordingNativeBridge();
        NativeBridge.AppServices = native;
        var proxy = BaseNativeProxy.Init(new SceneObject("MonoObject"));
        Publish(1);
        _server.Files.Remove("pack1", out var pack);
        Download(1, DLCManager.DLC_DOWNLOAD_PAUSE);
        _game.RunFramesUntil(() => native.Calls[^1].StartsWith("showConfirm"));

        // The last argument of the dialog is its id; 1 is the first button.
        _server.Files["pack1"] = pack!;
        proxy.callback_showConfirm(native.Calls[^1].Split('\'')[^2] + "\n1");
        _game.RunFramesUntil(() => _calls.Contains("1 done"));
    }

    [Fact]
    public void Packs_CanBeRequestedAgain_WhenScriptStopsAllCoroutines()
    {
        Publish(1, 2);
        for (var i = 0; i < 2; i++)
        {
            CoroutineHelper.Instance.StopAllCoroutines();
            Download(1, DLCManager.DLC_DOWNLOAD_BACKGROUND);
            Download(2, DLCManager.DLC_DOWNLOAD_BACKGROUND);
        }

        _game.RunFramesUntil(() => _calls.Count == 2);
        Assert.Equal(["1 done", "2 done"], _calls);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void LoadingScreen_HidesAfterDownload_UnlessCallbackShowsIt(bool isShownAgain)
    {
        Publish(1);
        var screen = GameLoadingView.Instance;
        screen.SetActive(false);
        DLCManager.Instance.DownloadDLC(1, DLCManager.DLC_DOWNLOAD_PAUSE, OnDone, null, null, false);
        Assert.True(screen.isActive);
        _game.RunFramesUntil(() => _calls.Count == 1);
        Assert.Equal(isShownAgain, screen.isActive);

        void OnDone()
        {
            _calls.Add("done");
            if (isShownAgain)
                screen.SetActive(true);
        }
    }

    [Fact]
    public void Release_CancelsDownloads()
    {
        Publish(1, 2);
        Download(1, DLCManager.DLC_DOWNLOAD_BACKGROUND);
        Download(2, DLCManager.DLC_DOWNLOAD_BACKGROUND);
        DLCManager.Release();
        Publish(1, 2, 3);
        Download(3, DLCManager.DLC_DOWNLOAD_BACKGROUND);
        _game.RunFramesUntil(() => _calls.Count > 0);
        _game.RunFrames(10);
        Assert.Equal(["3 done"], _calls);
    }

    [Fact]
    public void FullPackage_ReportsAllPacksAsInstalled()
    {
        Driver.IS_MINI_PACK = false;
        Download(1, DLCManager.DLC_DOWNLOAD_PAUSE);
        DLCManager.Instance.WaitDownloadThenExec(1, () => _calls.Add("there"));
        Assert.Equal(["there"], _calls);
        Assert.Equal((2, 0, 7), (DLCManager.Instance.GetDLCState(1), DLCManager.Instance.GetDLCSize(1), DLCManager.GetDefaultModelID(7)));
    }

    [Fact]
    public void GetDefaultModelID_ReturnsPlaceholder_UntilPackIsDownloaded()
    {
        Publish(5);
        DLCManager.SetDefaultModelMap(new FakeLuaTable { [7] = 8 });
        Assert.Equal((8, 9), (DLCManager.GetDefaultModelID(7), DLCManager.GetDefaultModelID(9)));

        Download(5, DLCManager.DLC_DOWNLOAD_BACKGROUND);
        _game.RunFramesUntil(() => _calls.Contains("5 done"));
        Assert.Equal(7, DLCManager.GetDefaultModelID(7));
    }

    private void Publish(params int[] packs)
    {
        var lines = packs.Select(static id => $"pack{id},{MD5Hash.Get([(byte)id])},1,1,{id}1");
        GameVersionMgr.Instance.InitLocalVersion("");
        GameVersionMgr.Instance.InitLoadVersion("#config,dlcFlag:1\n" + string.Join('\n', lines));
        foreach (var id in packs)
            _server.Files["pack" + id] = [(byte)id];
    }

    private void Download(int id, int type, bool isUrgent = false) => DLCManager.Instance.DownloadDLC(
        id, type, () => _calls.Add($"{id} done"), code => _calls.Add($"{id} failed {code}"), (text, _) => _calls.Add($"{id} {text}"), isUrgent);
}
