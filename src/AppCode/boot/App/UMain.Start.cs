using System.Collections;
using GameEngine.Dev;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Common;
using Plugins.UI;
using Plugins.Utils;

namespace GameEngine.Main;

// Steps between the end of the boot and the start of the launcher.
public sealed partial class UMain
{
    private const long Megabyte = 1 << 20;
    private const string UnknownVersionName = "9.0.0";

    private IEnumerator HandleGameStart()
    {
        // Without an update check, the fonts don't have to wait for the version lists.
        var fonts = DriverConfig.isCheckUpdate ? null : StartFonts();
        GameLogger.Info("GameTPHelper InitI18NContent227");
        var texts = StartTask(GameTPHelper.InitI18NContent());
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

        fonts ??= StartFonts();
        while (!Array.TrueForAll(fonts, static font => font.IsDone))
            yield return null;

        GameConsole.Log($"font1 loaded : {GameTPHelper.GetTPMapPath(GameCommPaths.FontFileResPath)}");
        GameConsole.Log($"font2 loaded : {GameTPHelper.GetTPMapPath(GameCommPaths.Font2FileResPath)}");
        yield return HandleGameLoadingViewShow();
        yield return CheckUpdateRes();
    }

    private FrameTask[] StartFonts() =>
    [
        StartTask(UIResLoadMgr.Instance.IEPrepareFont(GameTPHelper.GetTPMapPath(GameCommPaths.FontFileResPath))),
        StartTask(UIResLoadMgr.Instance.IEPrepareFont2(GameTPHelper.GetTPMapPath(GameCommPaths.Font2FileResPath))),
    ];

    /// <summary>Updates the fonts and the loading view before they are first shown.</summary>
    private IEnumerator UpdateFontAndFirstLoadView()
    {
        yield return UpdateFile("font", LanguagePath.Of(GameTPHelper.GetTPMapPath(GameCommPaths.FontFilePath)));
        yield return UpdateFile("font", LanguagePath.Of(GameTPHelper.GetTPMapPath(GameCommPaths.Font2FileResPath)));
        yield return UpdateFile("loadview", GameTPHelper.GetTPMapPath(LanguagePath.Of(GameCommPaths.LoadingViewFilePath)));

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
        var path = LanguagePath.Of(GameCommPaths.LoadingViewFilePath);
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
            StartTask(AfterCheckUpdate());
            yield break;
        }

        yield return GameVersionMgr.Instance.LoadBaseGameVersion();
        GameVersionMgr.Instance.CollectNeedToUpdateGameReses(out _, out var size);
        GameConsole.Log("check update res 2");
        var threshold = DriverTPHelper.I18NGetContent("UpdateCheckValue");
        GameConsole.Log("check update res 3");
        if (int.TryParse(threshold, out var megabytes) && size >= megabytes * Megabyte)
            view.OpenUpdateMsgBox(size, () => StartTask(AfterCheckUpdate()));
        else
            StartTask(AfterCheckUpdate());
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

    private IEnumerator UpdateGameReses() => new ResourceUpdate(this).Run();

    private void GameInitLoad()
    {
        var view = GameLoadingView.Instance;
        view.SetNotice(GameTPHelper.I18NGetContent("GameNotice"));
        view.ExpectGameStart();

        string? revision = null;
        if (DriverConfig.isCheckUpdate)
        {
            revision = DriverVersionMgr.Instance.GetLocalSvnVersion(GameTPHelper.GetTPPath(GameCommPaths.GameVersionFilePath));
            DriverVersionMgr.Instance.Release();
        }

        var name = NativeProxy.Instance is BaseNativeProxy native ? native.CommonCallNative("UtilsManager.getVersionName", "") : "";
        var version = $"{(name.Length > 0 ? name : UnknownVersionName)}.{revision ?? "0"}";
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
}
