using GameEngine.CharaSLG;

namespace AppCode.Tests.armies;

public sealed class BossForceTests : BossTest
{
    [Fact]
    public void Boss_FollowsItsArmy_ThenIdles()
    {
        var (army, unit) = AddBoss(7);
        Assert.Equal("boss@700", unit.SceneObject.Name);
        army.setPos(new Vector3(1, 0, 1), Vector3.UnitZ);
        Assert.Equal(new Vector3(1, 0, 1), unit.GetPos());

        army.goToPosition(new Vector3(11, 0, 1), null, null);
        Seconds(1);
        Assert.InRange(unit.GetPos().X, 4, 8);
        Assert.False(unit.isStand());
        Seconds(3);
        Assert.InRange(Vector3.Distance(unit.GetPos(), new Vector3(11, 0, 1)), 0, 0.01f);
        Assert.InRange(unit.Transform.Forward.X, 0.99f, 1.01f);
        Assert.True(unit.isStand());

        Armies.RemoveForce(7);
        Assert.Null(CharaSLGBossMgr.Instance.GetUnit(700));
    }

    [Fact]
    public void Boss_AppliesAnimationBoundsAndVisibility()
    {
        var (army, unit) = AddBoss(7);
        Seconds(0.1f);
        army.playAni("stand", 3, 1);
        Assert.Equal(3, AnimatorOf(unit)!.Speed);
        army.playAttack();
        Seconds(0.3f);
        Assert.True(AnimatorOf(unit)!.State.IsNamed("attack"));
        army.SetBound(2, 6);
        var capsule = unit.GetComponent<CharacterCapsule>()!;
        Assert.Equal((2, 6, 3), (capsule.Radius, capsule.Height, capsule.Center.Y));
        army.SetVisible(false);
        Assert.False(unit.SceneObject.ActiveSelf);
    }

    [Fact]
    public void BossWithBoneAnimation_TurnsOnlyItsBone()
    {
        CharaSLGAniDataMgr.instance.SetDataBoneAnimation(302, true);
        Pack("Model/Boss/302/mo302.assetbundle",
            ("jump.clip", """{ "duration": 1, "tracks": { "Bone011": { "position": [[0, 0, 0, 0], [1, 9, 0, 0]] } } }"""),
            ("mo302.object", """{ "components": { "AnimationPlayer": { "clip": "jump" } }, "children": [{ "name": "Bone011" }] }"""));
        var army = Armies.AddBossForce(7, 302, 0, 0)!;
        var unit = CharaSLGBossMgr.Instance.GetUnit(700)!;
        Until(() => unit.Transform.ChildCount > 0);
        army.setRotation(Vector3.UnitX);
        Seconds(0.2f);
        var bone = unit.Transform.GetChild(0).Find("Bone011")!;
        Assert.InRange(Vector3.Distance(Vector3.UnitX, bone.Forward), 0, 0.01f);
        Assert.Equal(Vector3.UnitZ, unit.Transform.Forward);

        // Without an animator, the clip only plays on request.
        Assert.Equal(Vector3.Zero, bone.LocalPosition);
    }

    [Fact]
    public void PreviewBoss_ReachesTarget_OnRotatedAndScaledScreen()
    {
        var screen = new SceneObject("screen");
        (screen.Transform.LocalScale, screen.Transform.EulerAngles) = (new Vector3(0.1f), new Vector3(20, 120, 0));
        var army = Armies.AddDummpBossForce(Bear, 0, 0, screen, "UI")!;
        var unit = screen.GetInChildren<CharaSLGBoss>()!;
        Until(() => ModelOf(unit) != null);
        Assert.Equal(Layers.IndexOf("UI"), ModelOf(unit)!.Transform.Find("skin")!.SceneObject.Layer);
        army.goToPosition(new Vector3(10, 2, 0), null, null);
        Seconds(1);
        Assert.InRange(unit.GetPos().X, 3, 8);
        Seconds(3);
        Assert.InRange(Vector3.Distance(unit.GetPos(), new Vector3(10, 2, 0)), 0, 0.01f);
        Assert.True(unit.isStand());
    }

    [Fact]
    public void Weapon_IsOnLayerOfPreviewBoss_WithAllItsParts()
    {
        var screen = new SceneObject("screen");
        Armies.AddDummpBossForce(Bear, 0, 0, screen, "UI")!.EquipWeapon(5);
        var unit = screen.GetInChildren<CharaSLGBoss>()!;
        Until(() => ModelOf(unit) != null);
        var hand = ModelOf(unit)!.Transform.Find("Point001")!;
        Until(() => hand.ChildCount == 1);
        Assert.Equal(Layers.IndexOf("UI"), hand.GetChild(0).Find("blade")!.SceneObject.Layer);
    }

    [Fact]
    public void Boss_CatchesUp_WhenArmySpeedDropsToZero()
    {
        var (army, unit) = AddBoss(7);
        army.goToPosition(new Vector3(50, 0, 0), null, null);
        Seconds(1.05f);
        army.setMoveSpeed(0);
        Seconds(3);
        Assert.InRange(Vector3.Distance(army.getPos(), unit.GetPos()), 0, 0.01f);
        Assert.True(unit.isStand());
    }

    [Fact]
    public void Boss_ReappearsBesideItsArmy_AfterHiddenMarch()
    {
        var (army, unit) = AddBoss(7);
        army.goToPosition(new Vector3(20, 0, 0), null, null);
        Seconds(1);
        army.SetVisible(false);
        Seconds(4);
        army.SetVisible(true);
        Assert.Equal(army.getPos(), unit.GetPos());
        Seconds(0.2f);
        Assert.True(unit.isStand());
    }

    [Fact]
    public void SlowBoss_Arrives_FarFromOrigin()
    {
        var (army, unit) = AddBoss(7);
        army.setPos(new Vector3(6000, 0, 6000), Vector3.UnitX);
        army.setMoveSpeed(0.2f);
        army.goToPosition(new Vector3(6000.4f, 0, 6000.4f), null, null);
        _game.RunFrames(1000);
        Assert.InRange(Vector3.Distance(army.getPos(), unit.GetPos()), 0, 0.01f);
        Assert.True(unit.isStand());
    }

    // In at least one of these cases, the unit is between two steps.
    [Theory]
    [InlineData(1)]
    [InlineData(1.05f)]
    [InlineData(1.1f)]
    public void SetPos_CancelsMarchOfBoss(float seconds)
    {
        var (army, unit) = AddBoss(7);
        army.goToPosition(new Vector3(0, 0, 20), null, null);
        Seconds(seconds);
        army.setPos(new Vector3(5, 0, 0), Vector3.Zero);
        Seconds(1);
        Assert.Equal(new Vector3(5, 0, 0), unit.GetPos());
        Assert.True(unit.isStand());
    }

    // Behind a slow army, the unit is still moving when the next step starts.
    [Theory]
    [InlineData(2)]
    [InlineData(5)]
    public void Boss_StaysAtDestination_WhenArmyTurnsOnArrival(float speed)
    {
        var (army, unit) = AddBoss(7);
        army.setMoveSpeed(speed);

        // In at least one of these cases, the unit is between two steps.
        foreach (var x in new[] { speed, 2 * speed, 3 * speed })
        {
            army.goToPosition(new Vector3(x, 0, 0), _ => army.setRotation(Vector3.UnitZ), null);
            Seconds(2.05f);
            Assert.InRange(unit.GetPos().X, x - 0.01f, x + 0.01f);
            Assert.True(unit.isStand());
        }
    }

    [Theory]
    [InlineData(0.1f)]
    [InlineData(1.5f)]
    [InlineData(3)]
    public void Boss_DiesAndRevives_WithArmyStrength(float secondsDead)
    {
        var (army, unit) = AddBoss(7);
        army.goToPosition(new Vector3(20, 0, 0), null, null);
        Seconds(0.5f);
        army.setPercent(-3, true);
        var grave = unit.GetPos();
        Seconds(secondsDead);
        Assert.InRange(Vector3.Distance(grave, unit.GetPos()), 0, 0.1f);
        Assert.Equal(secondsDead < 2, unit.SceneObject.ActiveSelf);

        Assert.Equal(secondsDead is > 1 and < 2, unit.SceneObject.ActiveSelf && AnimatorOf(unit)!.State.IsNamed("die"));

        army.setPercent(0.5f, true);
        Seconds(1);
        Assert.True(unit.SceneObject.ActiveSelf);
        Assert.True(AnimatorOf(unit)!.State.IsNamed("stand"));
    }

    [Fact]
    public void DeadBoss_IsHidden_UnlessCorpseIsKept()
    {
        var (army, unit) = AddBoss(7);
        army.keepCorpse = true;
        army.setPercent(0, true);
        Seconds(3);
        Assert.True(unit.SceneObject.ActiveSelf);
        army.keepCorpse = false;
        Seconds(0.3f);
        Assert.False(unit.SceneObject.ActiveSelf);
        army.SetVisible(false);
        army.SetVisible(true);
        Assert.False(unit.SceneObject.ActiveSelf);
    }

    [Fact]
    public void Corpse_StaysDown_AfterModelChangeAndReactivation()
    {
        var (army, unit) = AddBoss(7);
        army.keepCorpse = true;
        army.setPercent(0, true);
        Seconds(1);
        army.changeExtID(2);
        Until(() => ModelOf(unit) != null);
        Seconds(0.1f);
        Assert.True(LiesStill());

        army.SetVisible(false);
        Seconds(0.1f);
        army.SetVisible(true);
        Seconds(0.1f);
        Assert.True(LiesStill());

        army.setPercent(1, true);
        Seconds(1);
        Assert.True(AnimatorOf(unit)!.State.IsNamed("stand"));

        bool LiesStill() => AnimatorOf(unit)!.State is { NormalizedTime: >= 1 } state && state.IsNamed("die");
    }

    [Fact]
    public void RemovedBoss_ReturnsModelToPool_AndIgnoresOrders()
    {
        var (army, first) = AddBoss(1);
        var model = ModelOf(first);
        Armies.RemoveForce(1);
        army.changeModelAndTex(Bear, 2);
        army.changeModelAndTex(Bear, 0);
        army.RefrashShadow();
        army.EquipWeapon(5);

        var (_, second) = AddBoss(2);
        Assert.Same(model, ModelOf(second));
        army.playAni("attack", 3, 1);
        army.setPercent(0, true);
        Seconds(0.2f);
        Assert.True(AnimatorOf(second)!.State.IsNamed("stand"));
        Assert.False(army.GetIsMoving());
    }

    [Fact]
    public void ChangeExtId_SwapsModel_AndMovesWeapon()
    {
        var (army, unit) = AddBoss(7, 2);
        army.EquipWeapon(5);
        var hand = ModelOf(unit)!.Transform.Find("Point001")!;
        Until(() => hand.ChildCount == 1);

        // The weapon moves to the new model.
        army.changeExtID(2);
        Assert.Equal(0, hand.ChildCount);
        Until(() => IsShown("mo300_2") && ModelOf(unit)!.Transform.Find("Point001")!.ChildCount == 1);
        army.changeModelAndTex(Bear, 0);
        Until(() => IsShown("mo300"));
        army.changeExtID(2);
        Until(() => IsShown("mo300_2"));

        bool IsShown(string name)
        {
            var model = ModelOf(unit);
            return model != null && model.Name.Replace("(Clone)", "") == name;
        }
    }

    [Fact]
    public void BossModelVariant_IsApplied_OnceModelDataIsLoaded()
    {
        var modelData = CharaSLGAniDataMgr.instance;
        modelData.RemoveData(Bear);
        modelData.loadcomplete = false;
        Armies.AddBossForce(7, Bear, 0, 0)!.changeExtID(2);
        Seconds(0.2f);

        modelData.SetDataMeshCnt(Bear, 3);
        modelData.loadcomplete = true;
        var unit = CharaSLGBossMgr.Instance.GetUnit(700)!;
        Until(() => ModelOf(unit) != null);
        Assert.StartsWith("mo300_2", ModelOf(unit)!.Name);
    }

    [Theory]
    [InlineData(Bear, 3, 2, "300_0_2")]
    [InlineData(Bear, 2, 3, "300_2_0")]
    [InlineData(Bear, 1, 1, "300_0_0")]
    [InlineData(301, 1, 0, "301_0_0")]
    public void GenRenderInfo_IgnoresUnknownVariants(int model, int texture, int mesh, string key)
    {
        var info = RenderInfoHelper.GenRenderInfo(model, texture, mesh);
        Assert.Equal(key, RenderInfoHelper.GetRenderInfoKey(info.model_id, info.tex_id, info.mesh_id));
        Assert.Same(info, RenderInfoHelper.GenRenderInfo(model, texture, mesh));
        Assert.Equal(texture == 2, info.texture.EndsWith("/Materials/300_tex_2.assetbundle", StringComparison.Ordinal));
    }
}
