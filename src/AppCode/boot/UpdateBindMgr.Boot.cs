using GameEngine.UpdateSys;

public sealed partial class UpdateBindMgr
{
    partial void StepGameVersions(float deltaTime) => GameVersionMgr.Instance.Update(deltaTime);
}
