using GameEngine.Utils;

public sealed partial class UpdateBindMgr
{
    partial void StepTouch(float deltaTime) => TouchSceneHelper.instance.Update(deltaTime);
}
