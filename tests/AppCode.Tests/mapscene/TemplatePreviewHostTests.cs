using AppCode.Tests.armies;
using GameEngine.EffectNS;
using GameEngine.SceneNS;

namespace AppCode.Tests.mapscene;

public sealed class TemplatePreviewHostTests : ArmyTest
{
    [Fact]
    public void TemplatePreview_ControlsCharacter()
    {
        MakeTemplate(201, 1);
        var preview = new TemplatePreview();
        var character = preview.AddCharacter(10001)!;
        character.Place(new Vector3(3, 0, 3), Vector3.UnitX);
        character.SetSpeed(2);
        character.WalkTo(new Vector3(5, 0, 3));
        Seconds(1.5f);
        Assert.True(Vector3.Distance(new Vector3(5, 0, 3), character.Position) < 0.001f);
        character.Remove();
        Assert.Null(Armies.GetForce(10001));
    }

    [Fact]
    public void PreviewEffect_StaysAtItsPosition_UntilRemoved()
    {
        Pack("Effect/main/Ddt_flag.assetbundle", ("Ddt_flag.object", "{}"));
        var flag = new TemplatePreview().AddEffect("Ddt_flag");
        flag.SetPosition(new Vector3(3, 0, 4));
        Assert.Equal(new Vector3(3, 0, 4), EffectMgr.effectNode!.Transform.GetChild(0).Position);

        flag.Remove();
        _game.RunFrames();
        Assert.Equal(0, EffectMgr.effectNode.Transform.ChildCount);
    }
}
