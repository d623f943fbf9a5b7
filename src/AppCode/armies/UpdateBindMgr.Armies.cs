using GameEngine.CharaSLG;

public sealed partial class UpdateBindMgr
{
    partial void StepArmies(float deltaTime) => CharaSLGForceMgr.Instance.update(deltaTime);

    partial void LateStepArmies(float deltaTime) => CharaSLGForceMgr.Instance.lateUpdate(deltaTime);
}
