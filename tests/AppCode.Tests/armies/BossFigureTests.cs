using GameEngine.CharaSLG;
using GameEngine.Utils;

namespace AppCode.Tests.armies;

public sealed class BossFigureTests : BossTest
{
    private readonly List<int> _endedAnimations = [];

    [Fact]
    public void AnimationCallback_RunsOnce()
    {
        Armies.AddBossForce(7, Bear, 0, 0);
        var figure = CharaSLGBossMgr.Instance.GetUnit(700)!;

        // The animation starts once the model is loaded.
        figure.playAnimationByName("attack", false, _endedAnimations.Add);
        Until(() => _endedAnimations.Count > 0);
        Assert.Equal([2], _endedAnimations);
        Seconds(1);
        Assert.True(AnimatorOf(figure)!.State.IsNamed("stand"));

        figure.playAnimationByName("attack", true, _endedAnimations.Add);
        Seconds(0.2f);
        figure.playAnimationByName("die", false, null);
        Assert.Equal([2, 2], _endedAnimations);
        Seconds(1);
        Assert.True(AnimatorOf(figure)!.State.IsNamed("die"));
        Assert.Equal(2, _endedAnimations.Count);
    }

    [Fact]
    public void DeathAnimationById_BlocksOtherAnimations_UntilStand()
    {
        var (_, figure) = AddBoss(7);
        figure.playAnimation(550, false, null);
        figure.playAnimationByName("attack", false, _endedAnimations.Add);
        Assert.Equal([5], _endedAnimations);
        figure.playAnimationByName("stand", false, null);
        figure.playAnimationByName("attack", false, _endedAnimations.Add);
        Seconds(1);
        Assert.Equal([5, 2], _endedAnimations);
    }

    [Fact]
    public void DeferredModel_LoadsOnceCameraIsNear()
    {
        var camera = new SceneObject("3DCamera").AddComponent<Camera>().Transform;
        CameraUtils.InitCamera();
        var figure = CharaSLGBossMgr.Instance.AddUnit(1, null, "");
        camera.Position = new Vector3(0, 0, 40);
        figure.setRenderInfo(Bear, 0, 0, startSetModelNow: false);
        Seconds(1);
        Assert.Null(ModelOf(figure));

        camera.Position = new Vector3(0, 0, 30);
        Until(() => ModelOf(figure) != null);
        Assert.Equal("BossNode", figure.Transform.Parent!.Name);
    }

    [Fact]
    public void Shadow_ScalesInPlace_WithItsBoss()
    {
        var offset = new Vector3(1, 2, 3);
        var (army, figure) = AddBoss(7);
        Until(() => figure.Transform.ChildCount == 2);
        CharaSLGAniDataMgr.instance.SetModelShadowInfo(Bear, false, "", offset, Vector3.One, Vector3.Zero);
        army.RefrashShadow();
        army.SetScale(3);
        _game.Frames();
        Until(() => figure.Transform.ChildCount == 2);
        var shadow = figure.Transform.GetChild(1);
        Assert.Equal((offset, new Vector3(3)), (shadow.LocalPosition, shadow.LocalScale));
        Assert.Equal(new Vector3(3), ModelOf(figure)!.Transform.LocalScale);

        // Transparent figures have no shadow.
        army.BeginAlphaFade(0, 1, 0.5f);
        Assert.False(shadow.SceneObject.ActiveSelf);
        army.EndAlphaFade();
        Assert.True(shadow.SceneObject.ActiveSelf);
    }

    [Fact]
    public void IdleClip_CanBeReplacedAndReset()
    {
        var (_, figure) = AddBoss(7);
        Seconds(0.1f);
        figure.setDefaultAnimationByName("nothing");
        Assert.IsNotType<OverrideController>(AnimatorOf(figure)!.Controller);
        figure.setDefaultAnimationByName("attack");
        Assert.Equal("attack", AnimatorOf(figure)!.Controller!.Clips[0].Name);
        figure.resetDefaultAnim();
        Assert.Equal("stand", AnimatorOf(figure)!.Controller!.Clips[0].Name);
    }

    [Theory]
    [InlineData(0, 0.1f)]
    [InlineData(6, 0.4f)]
    public void SetDesRotation_TurnsFigureTowardsPoint(float speed, float seconds)
    {
        var (_, figure) = AddBoss(7);
        figure.ctrl!.setDesRotation(new Vector3(10, 5, 0), speed);
        Seconds(seconds);
        Assert.InRange(Vector3.Distance(Vector3.UnitX, figure.Transform.Forward), 0, 0.01f);
    }
}
