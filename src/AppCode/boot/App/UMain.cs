using GameEngine.Dev;
using GameEngine.ResNS;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Base;
using Plugins.Common;
using Plugins.UI;

namespace GameEngine.Main;

/// <summary>
/// Runs the game after the boot: updates the resources, then starts the launcher. A restart creates a new instance with the scene.
/// </summary>
public sealed partial class UMain : AppBase
{
    private readonly BaseModule _baseModule = new();

    /// <summary>Background image until the loading view shows its own.</summary>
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

        // From here on, OrientationManager handles window resizes.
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

    /// <summary>Disables pointer events for objects in the world, which uses touch gestures instead.</summary>
    private static void ShutOffCameraEvents()
    {
        var cameras = new List<Camera>();
        foreach (var root in Engine.Current.World.Scenes.SelectMany(static scene => scene.Roots))
            root.GetAllInChildren(cameras);
        foreach (var camera in cameras)
            camera.EventMask = 0;
    }
}
