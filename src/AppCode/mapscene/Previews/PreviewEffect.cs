using GameEngine.EffectNS;

namespace GameEngine.SceneNS;

internal sealed class PreviewEffect(Effect effect) : IPreviewEffect
{
    public SceneObject Body => effect.SceneObject;

    public void SetPosition(Vector3 position) => effect.setPos(position);

    public void SetScale(Vector3 scale) => effect.setParticleScale(scale.X, scale.Y, scale.Z);

    public void Remove() => EffectMgr.instance.RemoveEffect(effect);
}
