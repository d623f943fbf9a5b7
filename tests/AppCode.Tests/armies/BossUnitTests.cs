using GameEngine.CharaSLG;
using GameEngine.Utils;

namespace AppCode.Tests.armies;

public sealed class BossUnitTests : BossTest
{
    private readonly List<int> _endedAnimations = [];

    [Fact]
    public void AnimationCallback_RunsOnce()
    {
        Armies.AddBossForce(7, Bear, 0, 0);
        var unit = CharaSLGBossMgr.Instance.GetUnit(700)!;

        // The animation starts once the model is loaded.
        unit.playAnimationByName("attack", false, _endedAnimations.Add);
        Until(() => _endedAnimations.Count > 0);
        Assert.Equal([2], _endedAnimations);
        Seconds(1);
        Assert.True(AnimatorOf(unit)!.State.IsNamed("stand"));

        unit.playAnimationByName("attack", true, _endedAnimations.Add);
        Seconds(0.2f);
        unit.playAnimationByName("die", false, null);
        Assert.Equal([2, 2], _endedAnimations);
        Seconds(1);
        Assert.True(AnimatorOf(unit)!.State.IsNamed("die"));
        Assert.Equal(2, _endedAnimations.Count);
    }

    [Fact]
    public void DeathAnimationById_BlocksOtherAnimations_UntilStand()
    {
        var (_, unit) = AddBoss(7);
        unit.playAnimation(550, false, null);
        unit.playAnimationByName("attack", false, _endedAnimations.Add);
        Assert.Equal([5], _endedAnimations);
        unit.playAnimationByName("stand", false, null);
        unit.playAnimationByName("attack", false, _endedAnimations.Add);
        Seconds(1);
        Assert.Equal([5, 2], _endedAnimations);
    }

    [Fact]
    public void DeferredModel_LoadsOnceCameraIsNear()
    {
        var camera = new SceneObject("3DCamera").AddComponent<Camera>().Transform;
        CameraUtils.InitCamera();
        var unit = CharaSLGBossMgr.Instance.AddUnit(1, null, "");
        camera.Position = new Vector3(0, 0, 40);
        unit.setRenderInfo(Bear, 0, 0, startSetModelNow: false);
        Seconds(1);
        Assert.Null(ModelOf(unit));

        camera.Position = new Vector3(0, 0, 30);
        Until(() => ModelOf(unit) != null);
        Assert.Equal("BossNode", unit.Transform.Parent!.Name);
    }

    [Fact]
    public void Shadow_ScalesInPlace_WithItsBoss()
    {
        var offset = new Vector3(1, 2, 3);
        var (army, unit) = AddBoss(7);
        Until(() => unit.Transform.ChildCount == 2);
        CharaSLGAniDataMgr.instance.SetModelShadowInfo(Bear, false, "", offset, Vector3.One, Vector3.Zero);
        army.RefrashShadow();
        army.SetScale(3);
        _game.RunFrames();
        Until(() => unit.Transform.ChildCount == 2);
        var shadow = unit.Transform.GetChild(1);
        Assert.Equal((offset, new Vector3(3)), (shadow.LocalPosition, shadow.LocalScale));
        Assert.Equal(new Vector3(3), ModelOf(unit)!.Transform.LocalScale);

        // Transparent units have no shadow.
        army.BeginAlphaFade(0, 1, 0.5f);
        Assert.False(shadow.SceneObject.ActiveSelf);
        army.EndAlphaFade();
        Assert.True(shadow.SceneObject.ActiveSelf);
    }

    [Fact]
    public void IdleClip_CanBeReplacedAndReset()
    {
        var (_, unit) = AddBoss(7);
        Seconds(0.1f);
        unit.setDefaultAnimationByName("nothing");
        Assert.IsNotType<OverrideController>(AnimatorOf(unit)!.Controller);
        unit.setDefaultAnimationByName("attack");
        Assert.Equal("attack", AnimatorOf(unit)!.Controller!.Clips[0].Name);
        unit.resetDefaultAnim();
        Assert.Equal("stand", AnimatorOf(unit)!.Controller!.Clips[0].Name);
    }

    [Theory]
    [InlineData(0, 0.1f)]
    [InlineData(6, 0.4f)]
    public void SetDesRotation_TurnsUnitTowardPoint(float speed, float seconds)
    {
        var (_, unit) = AddBoss(7);
        unit.ctrl!.setDesRotation(new Vector3(10, 5, 0), speed);
        Seconds(seconds);
        Assert.InRange(Vector3.Distance(Vector3.UnitX, unit.Transform.Forward), 0, 0.01f);
    }
}
