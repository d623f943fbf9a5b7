using System.Collections;
using GameEngine.Dev;
using GameEngine.ResNS;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Base;
using Plugins.Common;
using Plugins.UI;
using Plugins.Utils;

namespace GameEngine.Main;

/// <summary>
/// Takes over from <see cref="Driver"/>: updates the resources, then starts the launcher. Each restart of the game creates a new instance.
/// </summary>
public sealed class UMain : AppBase
{
    private const long Megabyte = 1 << 20;
    private const string DefaultVersionName = "9.0.0";

    private readonly BaseModule _baseModule = new();

    /// <summary>Background image until the loading view shows its own.</summary>
    private SceneObject? _canvasBG;

    /// <summary>Reloads the server's version list after a file was missing or didn't match it.</summary>
    internal static IEnumerator ReloadVersionList()
    {
        yield return Driver.UpdateGameVersionList();
        SetDownloadUrl();
        yield return LoadVersionList(preferDownloaded: true, GameVersionMgr.Instance.InitLoadVersion);
    }

    protected override void AwakeProc()
    {
        AreaVersionDefine.instance.RefreshCurrentLanguage();
        GameTPHelper.InitTP(DriverConfig.urlList?.versionCustomContent);
        DisableCameraEvents();
        if (UMainData.keepme == null)
        {
            UMainData.keepme = new SceneObject("keepme");
            UMainData.keepme.KeepAcrossScenes();
        }

        _baseModule.Init();
        AddModule(_baseModule, true, false, false);
        var canvas = SceneObject.Find("UIRoot/Canvas");
        if (canvas == null)
            return;

        // From here on, OrientationManager handles window resizes.
        OrientationManager.Init();
        _canvasBG = CommonBG.Instance.AddBG(canvas.Transform, CommonBG.CommonBgFitMode.ShowAll);
        OrientationManager.SetCanvasScale(canvas.GetComponent<CanvasScaler>());
    }

    protected override void StartProc()
    {
        SetDownloadUrl();
        GameLogger.Info("DeviceInfo Init");
        DeviceInfo.Init();
        GameLogger.Info("NativeProxy Init");
        var native = NativeProxy.Init(SceneObject);
        native.callback_CheckUpdateDownload(native.CommonCallNative("SdkManager.getIsDowningApk", ""));
        GameLogger.Info("DevBaseConfig Set&Config  11111");
        DevBaseConfig.SetScreenNeverSleep();
        StartCoroutine(HandleGameStart());
    }

    protected override void Destroy()
    {
        base.Destroy();
        ShaderMgr.instance.Destroy();
        GameVersionMgr.Instance.WriteVersionFile();
        BaseLogger.Release();
    }

    /// <summary>Disables pointer events for objects in the world, which uses touch gestures instead.</summary>
    private static void DisableCameraEvents()
    {
        var cameras = new List<Camera>();
        foreach (var root in Engine.Current.World.Scenes.SelectMany(static scene => scene.RootObjects))
            root.GetAllInChildren(cameras);
        foreach (var camera in cameras)
            camera.EventMask = 0;
    }

    private IEnumerator HandleGameStart()
    {
        // Without an update check, the fonts don't have to wait for the version lists.
        var fonts = DriverConfig.isCheckUpdate ? null : StartLoadingFonts();
        GameLogger.Info("GameTPHelper InitI18NContent227");
        var texts = StartCoroutine(GameTPHelper.InitI18NContent());
        yield return InitGameVersionMgr();
        while (!texts.IsDone || DevBaseConfig.GetIsDowningApk())
            yield return null;

        if (DriverConfig.isCheckUpdate)
        {
            GameUpdater.simLogRespond = ApmSystem.Send;
            yield return UpdateFontAndFirstLoadView();
            GameVersionMgr.Instance.WriteVersionFile();
            GameUpdater.simLogRespond = null;
        }

        fonts ??= StartLoadingFonts();
        while (!Array.TrueForAll(fonts, static font => font.IsDone))
            yield return null;

        GameConsole.Log($"font1 loaded : {GameTPHelper.GetTPMapPath(GameCommPaths.FontFileResPath)}");
        GameConsole.Log($"font2 loaded : {GameTPHelper.GetTPMapPath(GameCommPaths.Font2FileResPath)}");
        yield return HandleGameLoadingViewShow();
        yield return CheckUpdateRes();
    }

    private Coroutine[] StartLoadingFonts() =>
    [
        StartCoroutine(UIResLoadMgr.Instance.IEPrepareFont(GameTPHelper.GetTPMapPath(GameCommPaths.FontFileResPath))),
        StartCoroutine(UIResLoadMgr.Instance.IEPrepareFont2(GameTPHelper.GetTPMapPath(GameCommPaths.Font2FileResPath))),
    ];

    /// <summary>Updates the fonts and the loading view before they are first shown.</summary>
    private IEnumerator UpdateFontAndFirstLoadView()
    {
        yield return UpdateFile("font", PathLocalizer.Localize(GameTPHelper.GetTPMapPath(GameCommPaths.FontFilePath)));
        yield return UpdateFile("font", PathLocalizer.Localize(GameTPHelper.GetTPMapPath(GameCommPaths.Font2FileResPath)));
        yield return UpdateFile("loadview", GameTPHelper.GetTPMapPath(PathLocalizer.Localize(GameCommPaths.LoadingViewFilePath)));

        static IEnumerator UpdateFile(string kind, string path)
        {
            GameConsole.Log($"check {kind} resource: {path}");
            if (GameVersionMgr.Instance.IsNeedToUpdate(path))
                yield return GameUpdater.UpdateFile(path);
        }
    }

    private IEnumerator HandleGameLoadingViewShow()
    {
        GameLoadingView.Instance.Init();
        GameLoadingView.Instance.SetActive(true);
        var path = PathLocalizer.Localize(GameCommPaths.LoadingViewFilePath);
        GameConsole.Log($"before load loadingview: {path}");
        return UIResLoadMgr.Instance.IEPrepareLoadView(
            GameTPHelper.GetTPMapPath(path), () => CommonBG.Instance.DestroyBG(_canvasBG));
    }

    private IEnumerator CheckUpdateRes()
    {
        var view = GameLoadingView.Instance;
        view.SetActive(true);
        BootTimeline.Mark("loading screen");
        view.SetShowNoticeState(true);
        GameConsole.Log("check update res 1");
        if (!DriverConfig.isCheckUpdate)
        {
            StartCoroutine(AfterCheckUpdate());
            yield break;
        }

        yield return GameVersionMgr.Instance.LoadBaseGameVersion();
        GameVersionMgr.Instance.CollectNeedToUpdateGameReses(out _, out var size);
        GameConsole.Log("check update res 2");
        var threshold = DriverTPHelper.I18NGetContent("UpdateCheckValue");
        GameConsole.Log("check update res 3");
        if (int.TryParse(threshold, out var megabytes) && size >= megabytes * Megabyte)
            view.OpenUpdateMsgBox(size, () => StartCoroutine(AfterCheckUpdate()));
        else
            StartCoroutine(AfterCheckUpdate());
        GameConsole.Log("check update res 4");
    }

    private IEnumerator AfterCheckUpdate()
    {
        if (DriverConfig.isCheckUpdate)
        {
            GameConsole.Log("after check update");
            GameUpdater.simLogRespond = ApmSystem.Send;
            yield return UpdateGameReses();
            GameUpdater.simLogRespond = null;
            GameVersionMgr.Instance.WriteVersionFile();
        }

        GameInitLoad();
    }

    private IEnumerator UpdateGameReses() => new ResourceDownloader(this).Run();

    private void GameInitLoad()
    {
        var view = GameLoadingView.Instance;
        view.SetNotice(GameTPHelper.I18NGetContent("GameNotice"));
        view.SetGameStartTasks();

        string? revision = null;
        if (DriverConfig.isCheckUpdate)
        {
            revision = DriverVersionMgr.Instance.GetLocalSvnVersion(GameTPHelper.GetTPPath(GameCommPaths.GameVersionFilePath));
            DriverVersionMgr.Instance.Release();
        }

        var name = NativeProxy.Instance is BaseNativeProxy native ? native.CommonCallNative("UtilsManager.getVersionName", "") : "";
        var version = $"{(name.Length > 0 ? name : DefaultVersionName)}.{revision ?? "0"}";
        GameLogger.Warning("游戏版本号 {0}", version);
        ApmSystem.gameVersion = version;
        GameDefine.GAME_VERSION = version;
        view.SetVersion(version);
        EventDispatcher.TriggerEvent(GameLoadingEvent.TaskProgUpdated, GameLoadingTaskType.ResDepFile, 0);
        GameBaseInit();
    }

    private void GameBaseInit()
    {
        GameLogger.Info("DeviceInfo Update");
        DevProperty.UpdateDeviceInfo();
        if (Global.GetComponentType("Launcher") is { } launcher && SceneObject.GetComponent(launcher) == null)
            SceneObject.AddComponent(launcher);
    }

    /// <summary>Loads the device's version list, preferably from the saved file, and the server's version list.</summary>
    private static IEnumerator InitGameVersionMgr()
    {
        var versions = GameVersionMgr.Instance;
        string? packaged = null;
        var saved = GameVersionMgr.GetLocalVersionFilePath();
        if (!File.Exists(saved) || !versions.InitLocalVersionBin(saved))
        {
            var copy = ResourceFolder.GetFullPath(GameTPHelper.GetTPPath(GameCommPaths.GameVersionFilePath_localTemp));
            if (File.Exists(copy))
            {
                versions.InitLocalVersion(FileUtils.ReadTxtFromFile(copy));
            }
            else
            {
                yield return LoadVersionList(preferDownloaded: false, list => packaged = list);
                if (packaged != null)
                    FileUtils.CreateTxtFile(copy, packaged);
                versions.InitLocalVersion(packaged);
            }
        }

        // If no list was downloaded, the packaged list is the newest.
        var newest = packaged;
        if (newest == null || ResourceFolder.HasFile(GameTPHelper.GetTPPath(GameCommPaths.GameVersionFilePath)))
            yield return LoadVersionList(preferDownloaded: true, list => newest = list);
        versions.InitLoadVersion(newest);
        GameLogger.Warning(
            "GameVersion loaded, local dlc: {0}, server dlc: {1}",
            DLCManager.Instance.LocalVersionFlag, DLCManager.Instance.ServerVersionFlag);
        versions.MarkLoadDone();
    }

    private static void SetDownloadUrl() =>
        ResManagerConfig.SetUrlPrefix(DriverConfig.urlList?.updateUrl + ResManagerConfig.pathSlash);

    private static IEnumerator LoadVersionList(bool preferDownloaded, Action<string> onLoaded) => SimpleLoader.Load(
        GameTPHelper.GetTPPath(GameCommPaths.GameVersionFilePath),
        (content, _) =>
        {
            if (SimpleLoader.GetText(content) is { } text)
                onLoaded(text);
            else
                GameLogger.Error("GameVersion文件数据获取错误 ({0})", content.GetType());
        },
        static (url, error, kind) => GameLogger.Error("GameVersion文件数据加载失败 ({0}, {1}, {2})", url, error, kind),
        null,
        preferDownloaded);
}

/// <summary>Holds the game's root object, which survives scene changes.</summary>
public static class UMainData
{
    public static SceneObject? keepme
    {
        get;
        set
        {
            field = value;
            keepme_tr = value != null ? value.Transform : null;
        }
    }

    public static Transform? keepme_tr { get; private set; }
}
