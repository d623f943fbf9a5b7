using GameEngine.SceneNS;

// The overview map's steps.
public sealed partial class UpdateBindMgr
{
    partial void StepCityFog() => FOBManager.instance.Update();

    partial void LateStepBigMap(float deltaTime) => BigMap3D.Running?.lateUpdate();
}
