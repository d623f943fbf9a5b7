using GameEngine.Utils;
using Plugins.Base;
using Plugins.Common;

/// <summary>
/// Updates the client's managers every frame, always in the same order. If a manager throws, the managers after it are skipped in that
/// frame. Only the map's updates catch their own exceptions.
/// </summary>
[LuaVisible]
public sealed partial class UpdateBindMgr : Component, IStep, ILateStep
{
    /// <summary>Called last in each frame. Screens add and remove their own handlers.</summary>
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
        StepGameVersions(delta);
        StepArmies(delta);
        StepEffects(delta);
        BezierMgr.Update(delta);
        StepEffectPool();
        EventDispatcher.UpdateLuaEvent();
        StepFog();
        StepCityFog();
        StepTouch(time.UnscaledDeltaTime);
        StepHexOverlays();
        StepMapItems();
        StepMapScale(delta);
        StepDayNight(delta);
        StepNetwork();
    }

    void ILateStep.LateStep(in FrameTime time)
    {
        LateStepFollowers();
        LateStepArmies(time.DeltaTime);
        LateStepBigMap(time.DeltaTime);
        ITBatchLateUpdate?.Invoke();
    }

    // The managers' updates. Each is implemented in its manager's folder.
    partial void StepGameVersions(float deltaTime);

    partial void StepArmies(float deltaTime);

    partial void StepEffects(float deltaTime);

    partial void StepEffectPool();

    partial void StepFog();

    partial void StepCityFog();

    /// <param name="deltaTime">Unscaled, since touch input continues while the game is paused.</param>
    partial void StepTouch(float deltaTime);

    partial void StepHexOverlays();

    partial void StepMapItems();

    partial void StepMapScale(float deltaTime);

    partial void StepDayNight(float deltaTime);

    /// <summary>Delivers the server's messages to the scripts.</summary>
    partial void StepNetwork();

    partial void LateStepFollowers();

    partial void LateStepArmies(float deltaTime);

    partial void LateStepBigMap(float deltaTime);

    protected override void OnCreated() => Engine.Current.TargetFrameRate = DriverConfig.defaultFrame;

    [LuaVisible]
    public delegate void LateUpdateHandler();
}
