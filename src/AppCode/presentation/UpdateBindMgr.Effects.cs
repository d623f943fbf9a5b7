using GameEngine.EffectNS;

/// <summary>The effects' steps.</summary>
public sealed partial class UpdateBindMgr
{
    partial void StepEffects(float deltaTime) => EffectMgr.instance.update(deltaTime);
}
