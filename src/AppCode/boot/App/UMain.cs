using GameEngine.Dev;
using GameEngine.ResNS;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Base;
using Plugins.Common;
using Plugins.UI;

namespace GameEngine.Main;

/// <summary>
/// The game once the boot is over: brings the resources up to date and starts the launcher. It goes with its scene, so a
/// restart of the game makes another one.
/// </summary>
public sealed partial class UMain : AppBase
{
    private readonly BaseModule _baseModule = new();

    /// <summary>Behind the screens until the loading view has its own.</summary>
    private SceneObject? _canvasBG;

    protected override void AwakeProc()
    {
        AreaVersionDefine.instance.RefreshCurrentLanguage();
        GameTPHelper.InitTP(DriverConfig.urlList?.versionCustomContent);
        ShutOffCameraEvents();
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

        // From now on the window may change its size.
        OrientationManager.Init();
        _canvasBG = CommonBG.Instance.AddBG(canvas.Transform, CommonBG.CommonBgFitMode.ShowAll);
        OrientationManager.SetCanvasScale(canvas.GetComponent<CanvasScaler>());
    }

    protected override void StartProc()
    {
        SetDownloadAddress();
        GameLogger.Info("DeviceInfo Init");
        DeviceInfo.Init();
        GameLogger.Info("NativeProxy Init");
        var native = NativeProxy.Init(SceneObject);
        native.callback_CheckUpdateDownload(native.CommonCallNative("SdkManager.getIsDowningApk", ""));
        GameLogger.Info("DevBaseConfig Set&Config  11111");
        DevBaseConfig.SetScreenNeverSleep();
        StartTask(HandleGameStart());
    }

    protected override void Destroy()
    {
        base.Destroy();
        ShaderMgr.instance.Destroy();
        GameVersionMgr.Instance.WriteVersionFile();
        BaseLogger.Release();
    }

    /// <summary>Pointer events go to the screens alone; the world has its touch gestures.</summary>
    private static void ShutOffCameraEvents()
    {
        var cameras = new List<Camera>();
        foreach (var root in Engine.Current.World.Scenes.SelectMany(static scene => scene.Roots))
            root.GetAllInChildren(cameras);
        foreach (var camera in cameras)
            camera.EventMask = 0;
    }
}
