using GameEngine.CharaSLG;
using GameEngine.EffectNS;
using GameEngine.GameUse;
using GameEngine.Net;
using GameEngine.SceneNS;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Base;
using Plugins.Common;

/// <summary>
/// Updates the client's managers every frame, always in the same order. If a manager throws, the managers after it are skipped in that
/// frame.
/// </summary>
[LuaVisible]
public sealed class UpdateBindMgr : Component, IStep, ILateStep
{
    /// <summary>Called after the managers in each frame. Screens add and remove their own handlers.</summary>
    public LateUpdateHandler? ITBatchLateUpdate;

    private static UpdateBindMgr? s_instance;

    /// <summary>Null until the launcher has called <see cref="initMgr"/>.</summary>
    public static UpdateBindMgr? instance => s_instance != null ? s_instance : null;

    /// <summary>Creates the instance on the first call.</summary>
    /// <param name="tool_use">Unused.</param>
    public static void initMgr(bool tool_use)
    {
        if (s_instance == null)
            s_instance = SceneObject.Find("MonoObject")!.AddComponent<UpdateBindMgr>();
    }

    public void SetEnabled(bool enable) => Enabled = enable;

    void IStep.Step(in FrameTime time)
    {
        BaseLogger.InvokeCallbacks();
        TimeHelper.Update();
        var delta = TimeHelper.curDeltaTime;
        GameVersionMgr.Instance.Update(delta);
        CharaSLGForceMgr.Instance.update(delta);                    // armies
        EffectMgr.instance.update(delta);
        BezierMgr.Update(delta);
        EventDispatcher.UpdateLuaEvent();
        FOWManager.instance.Update();                               // fog in 3D scenes
        FOBManager.instance.Update();                               // fog on the overview map
        TouchSceneHelper.instance.Update(time.UnscaledDeltaTime);   // touch input continues while the game is paused
        HexShowHelper.instance.Update();                            // territories, fog and other map overlays
        GridTemplateItemMgr.instance.Update();                      // cities on the map
        GridSceneScale.instance.Update(delta);                      // zooming into a city
        DNLightMgr.Update(delta);                                   // day and night
        SocketClient.Instance.Update();                             // delivers the server's messages to the scripts
    }

    void ILateStep.LateStep(in FrameTime time)
    {
        UIFollowTargetMgr.InstanceOrNull?.LateUpdate();
        CharaSLGForceMgr.Instance.lateUpdate(time.DeltaTime);
        BigMap3D.InstanceOrNull?.lateUpdate();
        ITBatchLateUpdate?.Invoke();
    }

    protected override void OnCreated() => Engine.Current.TargetFrameRate = DriverConfig.defaultFrame;

    [LuaVisible]
    public delegate void LateUpdateHandler();
}
