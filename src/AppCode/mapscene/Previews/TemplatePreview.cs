using GameEngine.CharaSLG;
using GameEngine.EffectNS;

namespace GameEngine.SceneNS;

/// <summary>Previews templates with the game's own effects, armies and daylight.</summary>
public sealed class TemplatePreview : ITemplatePreview
{
    private const int Model = 803;
    private const int Template = 201;

    public int DayNight => DNLightMgr.GetDNLightType();

    public IPreviewEffect AddEffect(string effect) =>
        new PreviewEffect(EffectMgr.instance.AddEffect(EFF_MGR_TYPE.Common, EffectResType.Main, effect)!);

    public IPreviewFigure? AddFigure(long uid) =>
        CharaSLGForceMgr.Instance.AddForce(uid, Model, 0, Template, false, false, false, false) is { } force ? new PreviewFigure(force) : null;
}
