using GameEngine.CharaSLG;

// The armies' steps.
public sealed partial class UpdateBindMgr
{
    partial void StepArmies(float deltaTime) => CharaSLGForceMgr.Instance.update(deltaTime);

    partial void LateStepArmies(float deltaTime) => CharaSLGForceMgr.Instance.lateUpdate(deltaTime);
}
