using System.Collections;
using GameEngine.CharaSLG;
using GameEngine.Dev;
using GameEngine.Net;
using GameEngine.PostProcessing;
using GameEngine.ResNS;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using LuaFramework;
using Plugins.Common;
using Plugins.UI;
using Plugins.Utils;
using Test;

/// <summary>Loads the scripts' resources and starts the scripts. Destroying the launcher ends the scripts.</summary>
[LuaVisible]
public sealed partial class Launcher : LuaManager, ILateStep
{
    /// <summary>Error code shown if the scripts fail to start.</summary>
    private const int ScriptStartError = 532;

    private static readonly string[] s_sharedAtlasNames =
        ["Global_Common", "Global_Main", "Global_Face", "Global_Board", "Global_Battle", "Global_Hero", "Global_Fly"];

    private static readonly string[] s_iconAtlasNames = ["Icon_PreSprite"];

    private SceneObject? _canvasBG;
    private int _atlasCount;
    private bool _areAtlasesLoaded;
    private bool _areScriptsLoaded;
    private bool _areScriptsStarted;

    // A late step, so that new loads start in the same frame in which others have ended.
    void ILateStep.LateStep(in FrameTime time) => ResManager.Instance.Update();

    protected override void OnCreated()
    {
        if (DriverConfig.urlList is { } urlList)
            useJit = urlList.useLuajit;
        LuaResMgr.instance.useJit = useJit;
        GameConsole.Log("Launcher Awake");

        OrientationManager.Init();
        var canvas = SceneObject.Find("UIRoot/Canvas");
        if (canvas == null)
            return;

        _canvasBG = CommonBG.Instance.AddBG(canvas.Transform, CommonBG.CommonBgFitMode.ShowAll);
        OrientationManager.SetCanvasScale(canvas.GetComponent<CanvasScaler>());
    }

    protected override void OnStart()
    {
        (OriginalScreenWidth, OriginalScreenHeight) = (Engine.Current.Window.Width, Engine.Current.Window.Height);
        DevBaseConfig.SetScreenNeverSleep();
        GameLogger.Info(">>>Launcher Start LOAD_ASSETBUNDLE 2019/12/6 10:42");
        StartCoroutine(RunStartupSequence());
    }

    protected override void OnAppPause(bool paused)
    {
        GameLogger.Info("OnApplicationPause = {0}", paused);
        LuaScriptMgr.CallFunctionSafely("MainLua.OnApplicationPause", paused);
    }

    protected override void OnAppFocus(bool focused)
    {
        GameLogger.Info("OnApplicationFocus = {0}", focused);
        LuaScriptMgr.CallFunctionSafely("MainLua.OnApplicationFocus", focused);
    }

    protected override void OnDestroyed()
    {
        GameConsole.Log("Launcher onDestroy");
        OrientationManager.Release();
        PostProcessingUtils.Release();
        DLCManager.Release();
        LuaScriptMgr.CallFunctionSafely("MainLua.OnDestroy");

        // Without shaders, the 3D scene would be pink in the last frame, so it is hidden.
        CameraUtils.Set3DCameraCullMaskState(is_empty: true);
        ShaderMgr.instance.Destroy();
        EventDispatcher.RemoveAllEventLuaListener();
        LuaResMgr.instance.destroy();
        SocketClient.Instance.Close();
        PathLineMaterialCache.Dispose();
        UITextureCameraMgr.instance.Destroy();
        StopFrameEvents();
        LuaScriptMgr.SafeDestroy();
    }

    private IEnumerator RunStartupSequence()
    {
        GameLogger.Warning(">>>Launcher OnStart");
        GameLogger.Warning(">>>GameVersionMgr Init");
        GameVersionMgr.Instance.Init();
        _isTestLogEnabled = FileUtils.IsDirExists(FileUtils.root + "/LogTest/");

        var loader = UIResLoadMgr.Instance;
        GameLogger.Warning(">>>Font Init");
        Coroutine[] fonts =
        [
            StartCoroutine(loader.IEPrepareFont(GameTPHelper.GetTPMapPath(GameCommPaths.FontFileResPath))),
            StartCoroutine(loader.IEPrepareFont2(GameTPHelper.GetTPMapPath(GameCommPaths.Font2FileResPath))),
            StartCoroutine(loader.IEPrepareFlyFont(GameTPHelper.GetTPMapPath(GameCommPaths.FlyFontFileResPath))),
        ];

        GameLogger.Warning(">>>LoadingView Init");
        yield return AreaLogoMgr.LoadTexture();
        GameLoadingView.Instance.Init();
        yield return loader.IEPrepareLoadView(
            GameTPHelper.GetTPMapPath(PathLocalizer.Localize(GameCommPaths.LoadingViewFilePath)),
            () => CommonBG.Instance.DestroyBG(_canvasBG));
        while (!Array.TrueForAll(fonts, static font => font.IsDone))
            yield return null;
        StartLoadingResources();
    }

    private void StartLoadingResources()
    {
        LoadingDataHelper.instance.LoadJsonData("Loading");
        var view = GameLoadingView.Instance;
        view.SetNotice(GameTPHelper.I18NGetContent("GameNotice"));
        view.SetShowNoticeState(true);
        view.SetGameStartTasks();
        ReportProgress(GameLoadingTaskType.ResDepFile, 0);
        ResManager.Instance.SimLoadRes(GameTPHelper.GetTPPath(GameCommPaths.ABDepListFileResPath), OnDependencyListLoaded);

        // The scripts load in parallel with everything else.
        GameLogger.Info("Begin Load Lua");
        LuaResMgr.instance.handleLuaAsset(() =>
        {
            _areScriptsLoaded = true;
            StartGameIfLoaded();
        });
    }

    private void OnDependencyListLoaded(EngineObject? asset)
    {
        if (asset is TextAsset list)
        {
            if (SerializerUtils.BinaryDerialize(list.Bytes) is Dictionary<string, List<string>> map)
                ResManager.Instance.resDepender.SetDependInfo(map);
        }
        else if (asset != null)
        {
            GameLogger.Error("资源依赖文件数据获取错误 ({0})", asset.GetType().Name);
        }

        ReportProgress(GameLoadingTaskType.ResDepFile, 1);
        ReportProgress(GameLoadingTaskType.ShaderList, 0);
        GameLogger.Info("Begin Load Shader");
        ShaderMgr.instance.InitShaders(OnShadersLoaded);
    }

    private void OnShadersLoaded()
    {
        ReportProgress(GameLoadingTaskType.ShaderList, 1);
        ReportProgress(GameLoadingTaskType.GameCritRes, 0);
        GameLogger.Info("Begin Load Atlas");
        _atlasCount = 0;
        USpriteMgr.Instance.SetAtlasBasePath("UI/Atlas/asset/");
        USpriteMgr.Instance.PrepareAtlas(s_sharedAtlasNames, s_iconAtlasNames, OnAtlasesLoaded, OnAtlasLoaded);
        GameLogger.Warning(">>>PathLine Materials Init");
        StartCoroutine(PathLineMaterialCache.Load());
    }

    private void OnAtlasLoaded() => ReportProgress(
        GameLoadingTaskType.GameCritRes, ++_atlasCount / (float)(s_sharedAtlasNames.Length + s_iconAtlasNames.Length) * 0.6f);

    private void OnAtlasesLoaded()
    {
        ReportProgress(GameLoadingTaskType.GameCritRes, 0.6f);
        ReportProgress(GameLoadingTaskType.GameCritRes, 0.7f);
        _areAtlasesLoaded = true;
        StartGameIfLoaded();
    }

    private void StartGameIfLoaded()
    {
        if (!_areAtlasesLoaded || !_areScriptsLoaded)
            return;

        ReportProgress(GameLoadingTaskType.GameCritRes, 1);
        ReportProgress(GameLoadingTaskType.GameInit, 0);
        if (!CrashReportUtils.IsInit)
            CrashReportUtils.Init();
        if (_areScriptsStarted)
            return;

        GameLogger.Info(">>>eff 1");
        CharaSLGAniDataMgr.instance.LoadFullData(null, loadFromXML: false);     // the armies' animations
        LuaScriptMgr.UseJit = useJit;
        LuaScriptMgr.Instance.Start(OnLuaReady);
        _areScriptsStarted = true;
    }

    private void OnLuaReady()
    {
        try
        {
            StartScripts();
            BootTimeline.Mark("MainLua.main has run");
        }
        catch (Exception exception)
        {
            // Without a dialog, the player would be stuck on the loading screen.
            GameConsole.LogException(exception);
            RetryDialog.Show(GameTPHelper.I18NGetContent, "StartFailedInfo", ScriptStartError, GameExtensions.ResetToDriver);
        }
    }

    private void StartScripts()
    {
        InitLua();
        CameraUtils.InitCamera();
        CharaSLGForceMgr.Instance.Init();
        UpdateBindMgr.initMgr(false);
        LuaConsoleCommands.StartConsole(SceneObject);
        QaManager.StartIfEnabled();

        GameLogger.Info("------------------Lua DoFile MainLua");
        var lua = LuaScriptMgr.Instance;
        lua.DoFile("GameScript/MainLua");
        using var main = lua.GetFunction("MainLua.main") ?? throw new InvalidDataException("The scripts have no MainLua.main.");
        main.Invoke();
    }

    private static void ReportProgress(GameLoadingTaskType task, float progress) =>
        EventDispatcher.TriggerEvent(GameLoadingEvent.TaskProgUpdated, task, progress);
}
