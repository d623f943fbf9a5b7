using GameEngine.CharaSLG;
using GameEngine.GameData;

namespace AppCode.Tests.armies;

public sealed class ForceMgrTests : ArmyTest
{
    [Fact]
    public void AddForce_RejectsDuplicateIdsAndUnknownTemplates()
    {
        MakeTemplate(50, 10);
        var army = Armies.AddForce(3, 7, Model, 0, 50, false, false, false, false);
        Assert.Same(army, Armies.GetForce(300007));
        Assert.Same(army, Armies.AddForce(3, 7, Model, 0, 50, false, false, false, false));
        Assert.True(HasLogged("重复创建部队AddForce:300007,3,7"));
        Assert.Null(Armies.AddForce(300007, Model, 0, 51, false, false, false, false));
        Assert.True(HasLogged("不存在部队数据AddForce:51"));
        Assert.Null(Armies.AddBossForce(300007, 1, 0, 0));

        Assert.NotNull(Armies.AddGeneral(300007, Model, 0, 50, false, false, false));
        var preview = Armies.AddDummpForce(Model, 0, 50, null, false, "", false, false, false)!;
        Assert.Equal(-100000, preview.GetUID());
        Assert.Equal((1, 10), (Armies.GetForceCnt(), Armies.GetForceLivingUnitCnt()));
    }

    [Fact]
    public void OverviewMapArmies_CanBeHiddenAndSnappedIntoPosition()
    {
        MakeTemplate(50, 1);
        var mapArmy = Armies.AddGeneral(1, 2, Model, 0, 50, false, bigMap: false, false)!;
        var overviewArmy = Armies.AddGeneral(1, 3, Model, 0, 50, false, bigMap: true, false)!;
        mapArmy.goToPosition(new Vector3(0, 0, 50), null, null);
        overviewArmy.goToPosition(new Vector3(0, 0, 50), null, null);
        Seconds(2);
        Armies.SetBigMapForceUnitPos();
        Assert.InRange(LagOf(mapArmy, "UnitNode/unit@10000201"), 0.1f, 5);
        Assert.InRange(LagOf(overviewArmy, "UnitNode_BigMap/unit@10000301"), 0, 0.001f);
        Armies.SetBigMapForceVisible(false);
        Armies.SetBigMapUnitVisible(false);
        Assert.Equal((true, false), (mapArmy.gameObject!.ActiveInHierarchy, overviewArmy.gameObject!.ActiveInHierarchy));
        Assert.False(SceneObject.Find("UnitNodeRoot")!.Transform.Find("UnitNode_BigMap")!.SceneObject.ActiveSelf);

        static float LagOf(CharaSLGForce army, string unit) =>
            Vector3.Distance(army.getPos() + new Vector3(1.25f, 0, 0), SceneObject.Find("UnitNodeRoot/" + unit)!.Transform.Position);
    }

    [Fact]
    public void AddForce_CreatesComplexForce_WhenTemplateHasSeveralModels()
    {
        var data = MakeTemplate(60, 5);
        data.model_type_count = 2;
        data.model_id_arr = [Model, 8];
        data.unit_type_count = [[.. Enumerable.Repeat(3, 11)], [.. Enumerable.Repeat(2, 11)]];
        var army = Armies.AddForce(9, Model, 0, 60, false, false, false, false)!;
        Assert.Null(Armies.GetForce(9));
        Assert.Same(army, Armies.GetComplexForce(9));
        Assert.Equal(5, army.getLivingUnit());
        Assert.IsType<CharaSLGComplexForce>(Armies.AddDummpForce(Model, 0, 60, null, false, "", false, false, false));

        // An army of soldiers with the same ID has its own units.
        AddSoldiers(9);
        Armies.RemoveForce(9);
        Assert.Equal(5, army.getLivingUnit());
        Armies.RemoveForce(9);
        Assert.Null(Armies.GetComplexForce(9));
        Assert.Null(Armies.AddComplexForce(10, [Model], [[1, 2, 3]], 0, 60, false, false));
    }

    [Fact]
    public void MixedArmy_NeedsUnitCountsOnlyForUsedFormations()
    {
        Pack("Model/Normal/7/7.assetbundle", ("7.object", "{}"));
        Pack("Model/Normal/8/8.assetbundle", ("8.object", "{}"));
        MakeTemplate(60, 5);
        int[][] units = [[3, 4, 3, 3], [2, 1, 2, 3]];
        var army = Armies.AddComplexForce(0, 9, [Model, 8], units, 0, 60, false, false)!;
        Until(static () => SceneObject.Find("UnitNodeRoot/UnitNode/unit@903/8(Clone)") != null);
        army.changeFormType(FORM_TYPE.FORM_SERGE);
        Assert.False(HasLogged("部队数据60的兵种数量有误"));
        Until(static () => SceneObject.Find("UnitNodeRoot/UnitNode/unit@903/7(Clone)") != null);
        army.changeFormType(FORM_TYPE.FORM_CONSTRUCT);
        Assert.True(HasLogged("部队数据60的兵种数量有误"));
        Assert.Equal(5, army.getLivingUnit());
    }

    [Fact]
    public void RemovedArmies_IgnoreAllOrders()
    {
        Armies.EnableRepulsion(true);
        MakeTemplate(999, 6);
        CharaSLGForce[] armies =
        [
            AddSoldiers(1),
            Armies.AddGeneral(1, Model, 0, 50, false, false, false)!,
            Armies.AddComplexForce(1, [Model], [[.. Enumerable.Repeat(10, 11)]], 0, 50, false, false)!,
            Armies.AddArchitectForce(1, Model, Model, Model, 0, false, 999, false)!,
            Armies.AddBossForce(2, 1, 0, 0)!,
        ];
        CharaSLGForceDataMgr.instance.GetData(50)!.InitPosByCount(3, (int)FORM_TYPE.FORM_SERGE, default, true);
        foreach (var army in armies)
            army.changeFormType(FORM_TYPE.FORM_ATTACK);
        Armies.ClearAllForce();
        foreach (var army in armies)
        {
            army.SetVisible(false);
            army.SetVisible(true);
            army.setPercent(0.5f, true);
            army.setPercent(1, true);
            army.hitFly(1, 2);
            army.playAttack();
            army.playPrepareSkill();
            army.changeTexID(-1);
            army.SetScale(2);
            army.goToPosition(army.CheckDestRepulsion(Vector3.One), null, null);
            army.setPos(Vector3.One, Vector3.UnitX);
            army.changeFormType(FORM_TYPE.FORM_SERGE);
            army.copyPos((int)FORM_TYPE.FORM_SERGE);
            army.changeExtID(999);
            army.changeModel(8);
        }

        Seconds(0.2f);
        Assert.Equal(0, SceneObject.Find("UnitNodeRoot/UnitNode")!.Transform.ChildCount);
        Assert.Equal(0, RepulsionMoveHelper.GetRCValue(RepulsionMoveHelper.GetRC(Vector3.One)));
        Assert.False(HasLogged("无法复制"));
        Armies.EnableRepulsion(false);
    }

    [Fact]
    public void PreviewArmies_DoNotThrow_AfterTheirScreenIsDestroyed()
    {
        MakeTemplate(50, 4);
        var screen = new SceneObject("screen");
        CharaSLGForce[] armies =
        [
            Armies.AddDummpForce(Model, 0, 50, screen, false, "", false, false, false)!,
            Armies.AddDummpGeneralForce(Model, 0, 50, screen, false, "", false, false, false)!,
            Armies.AddDummpBossForce(1, 0, 0, screen, "")!,
        ];
        screen.DestroyNow();
        for (var i = 0; i < 2; i++)
        {
            foreach (var army in armies)
            {
                army.setPos(Vector3.One, Vector3.UnitX);
                army.setPercent(i, true);
                army.playAttack();
            }

            Seconds(0.5f);
        }

        Armies.ClearAllForce();
        Assert.DoesNotContain(_game.Messages, static message => message.Kind == MessageKind.Exception);
    }

    [Fact]
    public void ChangeModel_LoadsNothing_WhenPreviewScreenIsDestroyed()
    {
        MakeTemplate(50, 4);
        var screen = new SceneObject("screen");
        var army = Armies.AddDummpForce(Model, 0, 50, screen, false, "", false, false, false)!;
        screen.DestroyNow();
        army.changeModel(8);
        Seconds(0.2f);
        army.changeModel(9);
        Seconds(0.5f);
        Assert.False(HasLogged("Model/Normal/8") || HasLogged("Model/Normal/9"));
    }

    [Fact]
    public void Builders_WalkAndWork()
    {
        MakeTemplate(999, 6);
        MakeTemplate(998, 6);
        Assert.Null(Armies.AddArchitectForce(1, Model, Model, Model, 0, false, 998, false));
        var crew = Armies.AddArchitectForce(1, Model, Model, Model, 0, false, 999, false)!;
        crew.setPos(new Vector3(50, 0, 50), Vector3.UnitZ);
        var general = SceneObject.Find("UnitNodeRoot/UnitNode/unit@105")!.Transform;
        Seconds(20);
        Assert.True(Vector3.Distance(general.LocalPosition, new Vector3(51.05f, 0, 48.5f)) < 0.01f || general.LocalPosition.X < 51);
        Assert.Equal(6, crew.getLivingUnit());

        // Builders that are moved while they work start again at the new position.
        crew.setPos(new Vector3(20, 0, 20), Vector3.UnitZ);
        Seconds(2);
        var builder = SceneObject.Find("UnitNodeRoot/UnitNode/unit@100")!.Transform;
        Assert.True(builder.LocalPosition.IsCloseTo(new Vector3(19.02f, 0, 20.8f)));

        // A small crew, of which only the second builder walks, also starts again at the new position.
        MakeTemplate(997, 4);
        var smallCrew = Armies.AddArchitectForce(0, 3, Model, Model, Model, 0, false, 997, false)!;
        Seconds(1);
        smallCrew.setPos(new Vector3(30, 0, 30), Vector3.UnitZ);
        Seconds(1);
        var (walker, post) = (SceneObject.Find("UnitNodeRoot/UnitNode/unit@301")!.Transform, new Vector3(29.21f, 0, 30.57f));
        Assert.InRange(Vector3.Dot(walker.Forward, Vector3.Normalize(post - walker.LocalPosition)), 0.99f, 1.01f);
        Seconds(4);
        Assert.InRange(Vector3.Distance(post, walker.LocalPosition), 0, 0.01f);
    }

    [Fact]
    public void Builder_WalksToOtherPost_WhenWorkIsDone()
    {
        Pack("Model/Normal/7/7.assetbundle", ("7.object", """{ "components": { "MeshRenderer": {} } }"""));
        MakeTemplate(999, 6);
        Armies.AddArchitectForce(1, Model, Model, Model, 0, false, 999, false);
        Until(static () => SceneObject.Find("UnitNodeRoot/UnitNode/unit@100/7(Clone)") != null);
        var builder = SceneObject.Find("UnitNodeRoot/UnitNode/unit@100")!.Transform;
        var hasArrived = false;
        for (var second = 0; second < 30 && !hasArrived; second++)
        {
            Seconds(1);
            hasArrived = builder.LocalPosition.IsCloseTo(new Vector3(-0.25f, 0, 0.15f));
        }

        Assert.True(hasArrived);
    }

    [Fact]
    public void BuildersGeneral_WalksToNewPost_WhenArmyTurns()
    {
        MakeTemplate(999, 6);
        var crew = Armies.AddArchitectForce(1, Model, Model, Model, 0, false, 999, false)!;
        crew.setPos(Vector3.Zero, Vector3.UnitZ);
        var general = SceneObject.Find("UnitNodeRoot/UnitNode/unit@105")!.Transform;
        Seconds(1);
        crew.setStopMoveRotation(-Vector3.UnitZ, false);
        var hasArrived = false;
        for (var i = 0; i < 200 && !hasArrived; i++)
        {
            Seconds(0.05f);
            Assert.False(general.LocalPosition.IsCloseTo(new Vector3(1.05f, 0, -1.5f)));
            hasArrived = general.LocalPosition.IsCloseTo(new Vector3(-1.05f, 0, 1.5f));
        }

        Assert.True(hasArrived);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void RandomOrders_LeaveNoObjectsOrExceptions(bool areInstanced)
    {
        CharaSLGForce.USE_INST_UNIT = areInstanced;
        foreach (var name in (string[])["Normal/7/7_inst", "Shadow/Yingzi_01_inst"])
        {
            Pack($"Model/{name}.assetbundle", ("body.obj", "v 0 0 0\nv 1 0 0\nv 0 1 0\nf 1 2 3\n"),
                (Path.GetFileName(name) + ".object", """{ "components": { "SLGUnitInstRenderer": { "mesh": "body" } } }"""));
        }

        var bundles = SceneObject.Find("UnitNodeRoot/UnitNode_Inst")!.Transform;
        var random = new Random(5);
        MakeTemplate(50, 6);
        for (var i = 0; i < 10_000; i++)
        {
            var uid = random.Next(1, 30);
            var position = new Vector3(random.Next(200), 0, random.Next(200));
            var army = Armies.GetForce(uid);
            switch (random.Next(8))
            {
                case 0:
                    Armies.AddForce(uid, Model, 0, 50, false, random.Next(2) == 0, random.Next(2) == 0, true);
                    break;
                case 1:
                    Armies.RemoveForce(uid);
                    break;
                case 2:
                    army?.goToPosition(position, _ => Armies.RemoveForce(random.Next(1, 30)), null);
                    break;
                case 3:
                    army?.setPercentDieFly((float)random.NextDouble() * 1.5f - 0.2f, random.Next(2) == 0, 1, 2);
                    break;
                case 4:
                    army?.changeFormType((FORM_TYPE)random.Next(12));
                    break;
                case 5:
                    army?.SetVisible(random.Next(2) == 0);
                    break;
                case 6:
                    army?.playAttack();
                    break;
                default:
                    Seconds(0.05f);
                    break;
            }
        }

        Until(() => bundles.ChildCount == (areInstanced ? 2 : 0));
        Armies.ClearAllForce();
        Seconds(0.1f);
        Assert.Equal(0, bundles.ChildCount);
        Assert.Equal((0, 0), (Armies.GetForceCnt(), SceneObject.Find("UnitNodeRoot/UnitNode")!.Transform.ChildCount));
        Assert.DoesNotContain(_game.Messages, static message => message.Kind == MessageKind.Exception);
    }
}
