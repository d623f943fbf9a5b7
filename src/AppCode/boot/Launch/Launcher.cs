using GameEngine.Dev;
using GameEngine.Net;
using GameEngine.ResNS;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using LuaFramework;
using Plugins.Common;
using Plugins.UI;

/// <summary>Loads the scripts' resources and starts the scripts. Destroying the launcher ends the scripts.</summary>
[LuaVisible]
public sealed partial class Launcher : LuaManager, ILateStep
{
    private SceneObject? _canvasBG;
    private bool _areScriptsStarted;

    // A late step, so that new loads start in the same frame in which others have ended.
    void ILateStep.LateStep(in FrameTime time) => ResManager.Instance.Update();

    // Steps that run when the scripts start or end. Other folders implement them.
    partial void LoadPathLineMaterials();

    partial void LoadArmyAnimations();

    partial void InitArmies();

    /// <summary>Starts the remote script console, which uses <see cref="LuaConsoleCommands"/>.</summary>
    /// <param name="projectName">Shown in the console.</param>
    /// <param name="key">Required from clients on other machines.</param>
    partial void InitLuaMon(string projectName, string key);

    /// <summary>Starts the server that lets test programs run scripts in the game, if the settings enable it.</summary>
    partial void StartQaServer();

    partial void ReleasePostProcessing();

    partial void ReleasePathLineMaterials();

    partial void ReleaseTextureCameras();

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
        ReleasePostProcessing();
        DLCManager.Release();
        LuaScriptMgr.CallFunctionSafely("MainLua.OnDestroy");

        // Without shaders, the 3D scene would be too bright in the last frame, so it is hidden.
        CameraUtils.Set3DCameraCullMaskState(is_empty: true);
        ShaderMgr.instance.Destroy();
        EventDispatcher.RemoveAllEventLuaListener();
        LuaResMgr.instance.destroy();
        SocketClient.Instance.Close();
        ReleasePathLineMaterials();
        ReleaseTextureCameras();
        StopFrameEvents();
        LuaScriptMgr.SafeDestroy();
    }
}
