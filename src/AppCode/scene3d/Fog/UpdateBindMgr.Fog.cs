using GameEngine.SceneNS;

public sealed partial class UpdateBindMgr
{
    partial void StepFog() => FOWManager.instance.Update();
}
