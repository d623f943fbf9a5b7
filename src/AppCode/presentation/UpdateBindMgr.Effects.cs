using GameEngine.EffectNS;

// The effects' steps.
public sealed partial class UpdateBindMgr
{
    partial void StepEffects(float deltaTime) => EffectMgr.instance.update(deltaTime);
}
