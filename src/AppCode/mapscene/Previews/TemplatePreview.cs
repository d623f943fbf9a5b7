using GameEngine.CharaSLG;
using GameEngine.EffectNS;

namespace GameEngine.SceneNS;

/// <summary>Previews templates with the game's own effects, armies and daylight.</summary>
public sealed class TemplatePreview : ITemplatePreview
{
    // The army that stands for a character.
    private const int CharacterModelId = 803;
    private const int CharacterTemplateId = 201;

    public int TimeOfDay => DNLightMgr.GetDNLightType();

    public IPreviewEffect AddEffect(string effect) =>
        new PreviewEffect(EffectMgr.instance.AddEffect(EFF_MGR_TYPE.Common, EffectResType.Main, effect)!);

    public IPreviewCharacter? AddCharacter(long uid) =>
        CharaSLGForceMgr.Instance.AddForce(uid, CharacterModelId, 0, CharacterTemplateId, false, false, false, false) is { } force
            ? new PreviewCharacter(force)
            : null;
}

internal sealed class PreviewEffect(Effect effect) : IPreviewEffect
{
    public SceneObject Root => effect.SceneObject;

    public void SetPosition(Vector3 position) => effect.setPos(position);

    public void SetScale(Vector3 scale) => effect.setParticleScale(scale.X, scale.Y, scale.Z);

    public void Remove() => EffectMgr.instance.RemoveEffect(effect);
}

internal sealed class PreviewCharacter(CharaSLGForce force) : IPreviewCharacter
{
    public Vector3 Position => force.getPos();

    public void Place(Vector3 position, Vector3 facing) => force.setPos(position, facing);

    public void SetScale(float scale) => force.SetScale(scale);

    public void SetSpeed(float speed) => force.setMoveSpeed(speed);

    public void WalkTo(Vector3 position) => force.goToPosition(position, null, null);

    public void Stop() => force.stopMove();

    public void Play(string animation) => force.playAni(animation, 1, 1);

    public void Remove() => CharaSLGForceMgr.Instance.RemoveForce(force.GetUID());
}
