using GameEngine.GameUse;

public sealed partial class UpdateBindMgr
{
    partial void LateStepFollowers() => UIFollowTargetMgr.InstanceOrNull?.LateUpdate();
}
