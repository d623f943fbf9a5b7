using GameEngine.CharaSLG;
using GameEngine.EffectNS;
using GameEngine.ResNS;
using GameEngine.SceneNS;
using GameEngine.Utils;

namespace AppCode.Tests.armies;

public sealed class SoldierForceTests : ArmyTest
{
    [Theory]
    [InlineData(1, 10)]
    [InlineData(0.95f, 10)]
    [InlineData(0.9f, 9)]
    [InlineData(0.01f, 1)]
    [InlineData(0, 0)]
    [InlineData(7, 10)]
    [InlineData(-3, 0)]
    public void SetPercent_ShowsMatchingNumberOfSoldiers(float percent, int living)
    {
        var army = AddSoldiers(1);
        army.setPercent(percent, false);
        Assert.Equal(living, army.getLivingUnit());
        army.SetVisible(false);
        army.setPercent(0.5f, true);
        army.SetVisible(true);
        Assert.Equal(5, army.getLivingUnit());
        Assert.Equal(5, CountShown());
    }

    [Fact]
    public void MaxPercentSetting_LimitsSoldierCount()
    {
        CharaSLGSetting.Instance.UNIT_FORCE_MAX_PERCENT = 0.5f;
        try
        {
            Assert.Equal(5, AddSoldiers(1).getLivingUnit());
        }
        finally
        {
            CharaSLGSetting.Instance.UNIT_FORCE_MAX_PERCENT = 1;
        }
    }

    [Fact]
    public void DeadSoldiers_DisappearAfterDelay_AndReviveInPosition()
    {
        var army = AddSoldiers(1);
        army.setPos(new Vector3(100, 0, 100), Vector3.UnitZ);
        var positions = Units().Select(static unit => unit.LocalPosition).ToArray();
        army.setPercentDieFly(0.5f, true, 2, 3);
        Seconds(1);
        Assert.Equal(10, CountShown());
        Assert.Equal(5, Units().Zip(positions).Count(static pair => Vector3.Distance(pair.First.LocalPosition, pair.Second) > 1));
        Seconds(1.5f);
        Assert.Equal(5, CountShown());

        army.setPercent(1, false);
        Assert.Equal(10, CountShown());
        Assert.All(Units().Zip(positions), static pair => Assert.True(pair.First.LocalPosition.IsCloseTo(pair.Second)));
    }

    [Fact]
    public void DeadUnits_StayDown_WhenArmyTurnsOrIsHit()
    {
        Pack("Model/Normal/7/7.assetbundle", ("7.object", """{ "components": { "MeshRenderer": {} } }"""));
        Pack("Model/Shadow/Yingzi_01.assetbundle", ("Yingzi_01.object", "{}"));
        var army = AddSoldiers(1);
        var general = Armies.AddGeneral(2, Model, 0, 50, false, false, false)!;
        Until(() => Units().All(static unit => unit.ChildCount == 2));
        army.setPercent(0.5f, true);
        army.dirTo(new Vector3(0.5f, 0, 1), true);
        general.setPercent(0, true);
        general.hitFly(1, 1);
        Seconds(1.8f);
        var die = CharaSLGAniDataMgr.instance.GetAniData(Model, "die")!.start_index;
        Assert.Equal(6, Units().Count(unit => FirstFrameOf(unit) == die));
    }

    [Fact]
    public void DisposedModels_DoNotDelayOtherModels()
    {
        Pack("Model/Normal/7/7.assetbundle", ("7.object", "{}"));
        SceneObject.Find("MonoObject")!.DestroyNow();
        var models = Enumerable.Range(0, 20).Select(static _ => SLGUnitModelPool.Instance.getModelFormPool(Model, false)).ToList();
        foreach (var model in models)
        {
            model.SetTransformParent(new SceneObject("unit").Transform);
            model.loadSync(Model, false, null);
        }

        var isLoaded = false;
        Manager.LoadRes("Model/Normal/7/7.assetbundle", _ => isLoaded = true, null, LoadPriority.Low);
        Until(() => isLoaded);
        models[..10].ForEach(static model => model.dispose());
        SLGUnitModelPool.Instance.HandleInstModels();
        Assert.All(models[10..], static model => Assert.NotNull(model.model));
    }

    [Fact]
    public void ModelDisposedTwice_IsPooledOnce()
    {
        Pack("Model/Normal/7/7.assetbundle", ("7.object", "{}"));
        var pool = SLGUnitModelPool.Instance;
        var model = pool.getModelFormPool(Model, false);
        model.SetTransformParent(new SceneObject("unit").Transform);
        model.loadSync(Model, false, null);
        Until(() => model.model != null);
        model.dispose();
        model.dispose();

        Assert.Same(model, pool.getModelFormPool(Model, false));
        Assert.NotSame(model, pool.getModelFormPool(Model, false));
    }

    [Fact]
    public void MissingClip_IsLoggedOnce()
    {
        Pack("Model/Normal/8/8.assetbundle", ("8.object", """{ "components": { "MeshRenderer": {} } }"""));
        CharaSLGAniDataMgr.instance.SetDataTexCnt(8, 1);
        MakeTemplate(50, 10);
        Armies.AddForce(1, 8, 0, 50, false, false, false, false);
        const string error = "The units of model 8 have no clip \"stand\".";
        Until(() => HasLogged(error));
        Seconds(1);
        Assert.Single(Errors(), error);
    }

    [Fact]
    public void HitFly_ThrowsSoldiersBack_OnRotatedScreen()
    {
        var screen = new SceneObject("screen").Transform;
        screen.EulerAngles = new Vector3(0, 180, 0);
        MakeTemplate(50, 1);
        var army = Armies.AddDummpForce(Model, 0, 50, screen.SceneObject, false, "UI", false, false, false)!;
        army.hitFlyWithoutAni(3, 3);
        Seconds(0.5f);
        Assert.InRange(screen.GetChild(0).LocalPosition.Z, -3.1f, -1);
    }

    [Fact]
    public void SetPos_EndsHitFly()
    {
        var army = AddSoldiers(1);
        var positions = Units().Select(static unit => unit.LocalPosition).ToArray();
        army.hitFly(1, 2);
        Seconds(0.2f);
        Assert.All(Units().Zip(positions), static pair => Assert.InRange(pair.Second.Z - pair.First.LocalPosition.Z, 0.2f, 2));
        army.setPos(new Vector3(100, 0, 100), Vector3.Zero);
        Seconds(0.5f);
        Assert.All(Units(), static unit => Assert.InRange(Vector3.Distance(unit.LocalPosition, new Vector3(100, 0, 100)), 0, 3));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void SetPos_CancelsMarch(bool isHidden)
    {
        var army = AddSoldiers(1);
        army.goToPosition(new Vector3(0, 0, 100), null, null);

        // The units are between two steps.
        Seconds(2.05f);
        if (isHidden)
            army.SetVisible(false);
        army.setPos(new Vector3(50, 0, 0), Vector3.Zero);
        Seconds(0.5f);
        army.SetVisible(true);
        Seconds(2);
        Assert.All(Units(), static unit => Assert.InRange(Vector3.Distance(unit.LocalPosition, new Vector3(50, 0, 0)), 0, 3));
    }

    [Fact]
    public void SetUnitCount_RemovesSurplusSoldiers()
    {
        var army = AddSoldiers(1);
        army.setUnitCount(4);
        Assert.Equal((4, 4), (army.getLivingUnit(), CountShown()));
        army.setUnitCount(99);
        Assert.Equal(10, CountShown());
        army.setUnitCount(4);
        Armies.RemoveForce(1);
        Seconds(0.1f);
        Assert.Empty(Units());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void SetUnitCount_DoesNotReviveDeadSoldiers(bool isMixed)
    {
        var (army, setCount) = AddArmy(isMixed);
        army.setPercent(0.5f, true);
        Seconds(1);

        // Removes a living soldier. The dead ones stay.
        setCount(8);
        Assert.Equal((4, 7), (army.getLivingUnit(), CountShown()));
        Seconds(1.5f);
        foreach (var (count, living) in ((int, int)[])[(8, 4), (3, 2), (0, 5), (99, 5)])
        {
            setCount(count);
            Assert.Equal((living, living), (army.getLivingUnit(), CountShown()));
        }

        army.SetVisible(false);
        setCount(4);
        Assert.Equal(0, CountShown());
        army.SetVisible(true);
        Assert.Equal(2, CountShown());
        army.setPercent(1, false);
        setCount(0);
        Assert.Equal((10, 10), (army.getLivingUnit(), CountShown()));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ReturningSoldiers_TakeSeparatePositions_AndAttack(bool isMixed)
    {
        SLGCharaDefine.SetBezierParma(900, "blessing", 0, 0, 0, 0, 1, Vector3.Zero, Vector3.Zero, 0, 20);
        var (army, setCount) = AddArmy(isMixed);
        army.goToPosition(new Vector3(0, 0, 20), null, null);
        Seconds(1);
        setCount(4);
        army.changeFormType(FORM_TYPE.FORM_SERGE);
        army.goToPosition(Vector3.Zero, null, null);
        Seconds(1);
        setCount(0);
        Seconds(4);
        var positions = Units().Select(static unit => unit.LocalPosition).ToArray();
        Assert.All(positions, position => Assert.Single(positions, other => Vector3.Distance(position, other) < 0.5f));

        var before = Effect.effectCount;
        army.doAniWithMoveEff("skill", 1, 0, "blessing", Vector3.UnitX * 50, 900, true, use_for_rt: true);
        Seconds(0.5f);
        Assert.Equal(before + 10, Effect.effectCount);
        Seconds(3);
        Assert.Equal(before, Effect.effectCount);
    }

    [Fact]
    public void SetUnitCount_AppliesToEveryFormation()
    {
        var army = AddSoldiers(1);
        GameEngine.GameData.CharaSLGForceDataMgr.instance.GetData(50)!.InitPosByCount(8, (int)FORM_TYPE.FORM_ATTACK, default, true);
        army.setUnitCount(4);
        army.changeFormType(FORM_TYPE.FORM_ATTACK);
        Seconds(1);
        Assert.Equal((4, 4), (army.getLivingUnit(), CountShown()));
        army.copyPos((int)FORM_TYPE.FORM_NORMAL);
        Assert.False(HasLogged("无法复制"));

        army.setUnitCount(0);
        Seconds(0.1f);
        Assert.Equal((8, 8), (army.getLivingUnit(), CountShown()));
        army.copyPos((int)FORM_TYPE.FORM_NORMAL);
        Assert.True(HasLogged("无法复制"));
    }

    [Fact]
    public void CopyPos_AcceptsEveryFormation_WhileMixedArmyHasSetCount()
    {
        MakeTemplate(50, 10).InitPosByCount(8, (int)FORM_TYPE.FORM_ATTACK, default, true);
        var counts = Enumerable.Repeat(10, 11).ToArray();
        counts[(int)FORM_TYPE.FORM_ATTACK] = 8;
        var army = (CharaSLGComplexForce)Armies.AddComplexForce(1, [Model], [counts], 0, 50, false, false)!;
        army.setUnitCount(4);
        army.copyPos((int)FORM_TYPE.FORM_ATTACK);
        Assert.False(HasLogged("无法复制"));

        // The new formation has another number of units, so all are created again.
        army.changeFormType(FORM_TYPE.FORM_ATTACK);
        Assert.Equal(8, army.getLivingUnit());
        army.copyPos((int)FORM_TYPE.FORM_NORMAL);
        Assert.True(HasLogged("无法复制"));
    }

    [Fact]
    public void ChangeFormType_ReplacesSoldiers_OnlyWhenCountDiffers()
    {
        var army = AddSoldiers(1);
        var template = GameEngine.GameData.CharaSLGForceDataMgr.instance.GetData(50)!;
        template.InitPosByCount(4, (int)FORM_TYPE.FORM_ATTACK, default, true);
        var before = Units().ToArray();
        army.changeFormType(FORM_TYPE.FORM_SERGE);
        Assert.Equal(before, Units());
        army.changeFormType(FORM_TYPE.FORM_ATTACK);
        Seconds(0.1f);
        Assert.Equal((4, 4), (army.getLivingUnit(), Units().Count()));

        template.forms[(int)FORM_TYPE.FORM_TRAIN][0].group = 10;
        army.changeFormType(FORM_TYPE.FORM_TRAIN);
        Assert.True(HasLogged("的阵形6有误"));
        template.unit_count[(int)FORM_TYPE.FORM_FARM] = 200;
        army.changeFormType(FORM_TYPE.FORM_FARM);
        Assert.Equal(4, army.getLivingUnit());
        Assert.True(HasLogged("的阵形5有误"));
    }

    [Fact]
    public void TexIndex_ResetsToZero_WhenNewModelLacksTexture()
    {
        CharaSLGAniDataMgr.instance.SetDataTexCnt(8, 3);
        CharaSLGAniDataMgr.instance.SetDataTexCnt(9, 1);
        var unit = new SLGUnitInst { model_id = 8, tex_index = 2 };
        unit.CheckBlockChange();
        Assert.Equal(2, unit.tex_index);
        unit.model_id = 9;
        unit.CheckBlockChange();
        Assert.Equal(0, unit.tex_index);
    }

    [Fact]
    public void PlayAni_IgnoresAttack_WhileWalking()
    {
        var unit = new SLGUnitInst();
        unit.PlayAni("walk", 1, "stand", 1, null);
        unit.PlayAni("attack", 1, "stand", 1, null);
        Assert.True(unit.IsMoveAni());
    }

    [Fact]
    public void General_StandsBesideArmy_AndIsKnockedStraightBack()
    {
        MakeTemplate(50, 4).InitPosByCount(1, (int)FORM_TYPE.FORM_SERGE, default, true);
        var army = Armies.AddGeneral(1, Model, 0, 50, false, false, false)!;
        var unit = Units().Single();
        Assert.Equal(new Vector3(3.75f, 0, 1.25f), unit.LocalPosition);
        army.changeFormType(FORM_TYPE.FORM_SERGE);
        Seconds(3);
        Assert.True(unit.LocalPosition.IsCloseTo(new Vector3(1.25f, 0, 0)));
        army.dirTo(Vector3.UnitX, true);
        Seconds(4);
        Assert.InRange(Vector3.Distance(new Vector3(0, 0, -1.25f), unit.LocalPosition), 0, 0.05f);

        // The flight can end up to one step short.
        army.hitFly(3, 5);
        Seconds(0.5f);
        Assert.InRange(unit.LocalPosition.X, -3, -1.5f);
        Assert.InRange(unit.LocalPosition.Z, -1.3f, -1.2f);
    }

    [Fact]
    public void DirTo_MovesSoldiersOnlyShortDistances_WhenReversing()
    {
        var army = AddSoldiers(1);
        var positions = Units().Select(static unit => unit.LocalPosition).ToArray();
        army.dirTo(-Vector3.UnitZ, true);
        Seconds(5);
        var distance = Units().Zip(positions).Sum(static pair => Vector3.Distance(pair.First.LocalPosition, pair.Second));
        Assert.InRange(distance, 0, 10);
    }

    [Theory]
    [InlineData(59.9f, false)]
    [InlineData(60, true)]
    public void DirTo_TurnsFormationImmediately_From60Degrees(float angle, bool isImmediate)
    {
        var army = AddSoldiers(1);
        for (var start = 0; start < 360; start += 30)
        {
            army.setPos(Vector3.Zero, Direction(start));
            Seconds(0.2f);
            army.dirTo(Direction(start + angle), true);
            Seconds(0.1f);
            Assert.Equal(isImmediate, Quaternion.Angle(Quaternion.LookRotation(Direction(start + angle)), army.getRotate()) < 1);
        }

        static Vector3 Direction(float angle) => Vector3.Transform(Vector3.UnitZ, Quaternion.AroundY(angle));
    }

    [Fact]
    public void NullAnimationNames_DoNotStopArmy()
    {
        var army = AddSoldiers(1);
        army.playAni(null!, 1, 1);
        Seconds(0.5f);
        army.doAniWithMoveEff("attack", 1, 0, null!, Vector3.One, 1, true, false);
        Seconds(0.5f);
        army.SetMoveAni(null!);
        army.goToPosition(new Vector3(5, 0, 0), null, null);
        Seconds(2);
        Assert.All(Units(), static unit => Assert.InRange(Vector3.Distance(unit.LocalPosition, new Vector3(5, 0, 0)), 0, 3));
        Assert.DoesNotContain(_game.Messages, static message => message.Kind == MessageKind.Exception);
    }

    [Fact]
    public void EffectsAimedAtOwnPosition_EndImmediately()
    {
        SLGCharaDefine.SetBezierParma(900, "blessing", 0, 0, 0, 0, 1, Vector3.Zero, Vector3.Zero, 0, 20);
        var army = AddSoldiers(1);
        army.doAniWithMoveEffWithType("skill", "blessing", army.getPos(), 900, true, use_for_rt: true);
        var before = Effect.effectCount;
        var effectCount = 0;
        for (var i = 0; i < 10; i++)
        {
            // Each effect exists for a single frame.
            Seconds(0.05f);
            effectCount += Effect.effectCount - before;
        }

        Assert.Equal((10, before), (effectCount, Effect.effectCount));
    }

    [Fact]
    public void ProjectilesIntoFog_AreSkipped_ExceptForMixedArmies()
    {
        new SceneObject("3DCamera").AddComponent<Camera>().Transform.Position = new Vector3(0, 0, -60);
        CameraUtils.InitCamera();
        MakeTemplate(50, 10);
        var soldiers = AddSoldiers(1);
        var mixed = Armies.AddComplexForce(2, [Model], [[.. Enumerable.Repeat(10, 11)]], 0, 50, false, false)!;
        soldiers.SetFOWType(FOW_BINDTYPE.Viewer);
        soldiers.SetFOWViewrRange(20, 25);
        FOWManager.instance.textureBlendTime = 0;
        FOWManager.instance.BeginFOW();
        Seconds(0.05f);
        for (var i = 0; i < 2; i++)
            FOWManager.instance.enable_fow = true;

        Assert.Equal((0, 10), (Shoot(soldiers), Shoot(mixed)));

        int Shoot(CharaSLGForce army)
        {
            var before = Effect.effectCount;
            army.doAniWithMoveEff("attack", 1, 0, "arrow", new Vector3(500, 0, 0), 2, false, false);
            Seconds(0.5f);
            return Effect.effectCount - before;
        }
    }

    [Fact]
    public void EditedTemplate_AppliesOnlyOnFormationChange()
    {
        var army = AddSoldiers(1);
        var template = GameEngine.GameData.CharaSLGForceDataMgr.instance.GetData(50)!;
        Array.Fill(template.unit_count, 4);
        template.ResetForms();
        army.copyPos((int)FORM_TYPE.FORM_SERGE);
        army.dirTo(Vector3.UnitX, true);
        Seconds(1);
        Assert.Equal(10, army.getLivingUnit());
        army.changeFormType(FORM_TYPE.FORM_SERGE);
        army.dirTo(Vector3.UnitZ, true);
        Seconds(1);
        Assert.Equal(4, army.getLivingUnit());

        template.InitPosByCount(7, (int)FORM_TYPE.FORM_FARM, default, true);
        GameEngine.GameData.CharaSLGForceDataMgr.instance.RemoveData(50);
        army.changeFormType(FORM_TYPE.FORM_FARM);
        Assert.Equal(7, army.getLivingUnit());
        Assert.DoesNotContain(_game.Messages, static message => message.Kind == MessageKind.Exception);
    }

    [Fact]
    public void Soldiers_StandStill_AfterArrival()
    {
        var army = AddSoldiers(1);
        army.setPos(new Vector3(5, 0, 5), Vector3.UnitX);
        army.goToPosition(new Vector3(25, 0, 5), null, null);
        Seconds(12);
        var poses = Units().Select(static unit => (unit.LocalPosition, unit.LocalRotation)).ToArray();
        Seconds(3);
        Assert.Equal(poses, Units().Select(static unit => (unit.LocalPosition, unit.LocalRotation)));
        Assert.All(poses, static pose => Assert.True(Vector3.Distance(pose.LocalPosition, new Vector3(25, 0, 5)) < 3));
    }

    /// <summary>Adds an army of ten, and returns it with the method that changes its size.</summary>
    private static (CharaSLGForce Army, Action<int> SetCount) AddArmy(bool isMixed)
    {
        var soldiers = AddSoldiers(1);
        if (!isMixed)
            return (soldiers, soldiers.setUnitCount);

        Armies.RemoveForce(1);
        var mixed = (CharaSLGComplexForce)Armies.AddComplexForce(1, [Model], [[.. Enumerable.Repeat(10, 11)]], 0, 50, false, false)!;
        return (mixed, mixed.setUnitCount);
    }

    private static float FirstFrameOf(Transform unit) =>
        unit.SceneObject.GetInChildren<MeshRenderer>()!.PropertyBlock!.GetFloat(UnitShaderData.StartFrameId);

    private static int CountShown() => Units().Count(static unit => unit.SceneObject.ActiveSelf);
}
