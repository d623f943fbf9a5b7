using GameEngine.Utils;
using Plugins.Base;
using Plugins.Common;

/// <summary>
/// Steps the client's managers once a frame, always in the same order. A step that fails ends the frame's row, unless it is
/// one of the map's.
/// </summary>
[LuaVisible]
public sealed partial class UpdateBindMgr : Component, IStep, ILateStep
{
    /// <summary>Called last in each frame; screens add and remove their own.</summary>
    public LateUpdateHandler? ITBatchLateUpdate;

    private static UpdateBindMgr? s_instance;

    [LuaVisible]
    public delegate void LateUpdateHandler();

    /// <summary>None until the launcher has called <see cref="initMgr"/>.</summary>
    public static UpdateBindMgr? instance => s_instance != null ? s_instance : null;

    /// <summary>Starts the steps, once.</summary>
    /// <param name="tool_use">Has no effect.</param>
    public static void initMgr(bool tool_use)
    {
        if (s_instance == null)
            s_instance = SceneObject.Find("MonoObject")!.AddComponent<UpdateBindMgr>();
    }

    public void SetEnabled(bool enable) => Enabled = enable;

    void IStep.Step(in FrameTime time)
    {
        BaseLogger.TellCallbacks();
        TimeHelper.Update();
        var delta = TimeHelper.curDeltaTime;
        StepGameVersions(delta);
        StepArmies(delta);
        StepEffects(delta);
        BezierMgr.Update(delta);
        StepEffectPool();
        EventDispatcher.UpdateLuaEvent();
        StepFog();
        StepCityFog();
        StepTouch(time.UnscaledDelta);
        StepHexOverlays();
        StepMapItems();
        StepMapScale(delta);
        StepDayNight(delta);
        StepNetwork();
    }

    void ILateStep.LateStep(in FrameTime time)
    {
        LateStepFollowers();
        LateStepArmies(time.Delta);
        LateStepBigMap(time.Delta);
        ITBatchLateUpdate?.Invoke();
    }

    protected override void OnCreated() => Engine.Current.TargetFrameRate = DriverConfig.defaultFrame;
}
