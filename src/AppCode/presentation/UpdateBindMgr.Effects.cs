using GameEngine.EffectNS;

public sealed partial class UpdateBindMgr
{
    partial void StepEffects(float deltaTime) => EffectMgr.instance.update(deltaTime);
}
