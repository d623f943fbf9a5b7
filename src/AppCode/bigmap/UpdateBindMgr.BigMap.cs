using GameEngine.SceneNS;

public sealed partial class UpdateBindMgr
{
    partial void StepCityFog() => FOBManager.instance.Update();

    partial void LateStepBigMap(float deltaTime) => BigMap3D.InstanceOrNull?.lateUpdate();
}
