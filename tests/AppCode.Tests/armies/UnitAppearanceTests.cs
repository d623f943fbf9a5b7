using GameEngine.CharaSLG;

namespace AppCode.Tests.armies;

/// <summary>The appearance of soldiers and generals.</summary>
public sealed class UnitAppearanceTests : ArmyTest
{
    private static CharaSLGAniDataMgr Animations => CharaSLGAniDataMgr.instance;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Units_ApplyModelTextureAndAnimation(bool isGeneral)
    {
        PackModel(Model);
        PackModel(27);
        Animations.SetDataTexCnt(27, 3);
        Animations.SetData(27, "stand", new SLGAniData { start_index = 270, is_loop = true });
        Animations.SetData(27, "skill2", new SLGAniData { start_index = 280, is_stay = true });
        MakeTemplate(50, 1);
        var army = isGeneral
            ? Armies.AddGeneral(1, Model, 0, 50, false, false, false)!
            : Armies.AddForce(1, Model, 0, 50, false, false, false, false)!;
        var unit = Units().Single();
        Until(() => unit.ChildCount == 2);
        foreach (var (order, speed) in ((Action, int)[])[
            (army.playAttack, 1),
            (() => army.playAniWithTime("attack", 0.5f), 2),
            (() => army.doAniWithMoveEffAndTime("attack2", 0.5f, 0, "", Vector3.One, 1, false), 2)])
        {
            order();
            Seconds(0.45f);
            Assert.Equal((48, speed), (ShaderValue(unit, UnitShaderData.StartFrameId), ShaderValue(unit, UnitShaderData.SpeedId)));
            Seconds(1);
        }

        army.BeginAlphaFade(1, 1, 0);
        Seconds(0.5f);
        Assert.InRange(ShaderValue(unit, UnitShaderData.AlphaId), 0.4f, 0.6f);
        Seconds(0.6f);
        Assert.Equal(0, ShaderValue(unit, UnitShaderData.AlphaId));
        army.EndAlphaFade();
        Seconds(0.1f);
        Assert.Equal(1, ShaderValue(unit, UnitShaderData.AlphaId));

        army.changeModelAndTex(27, 2);
        Until(() => unit.Find("27(Clone)") != null);
        Seconds(0.1f);
        Assert.Equal((270, 2), (ShaderValue(unit, UnitShaderData.StartFrameId), ShaderValue(unit, UnitShaderData.TextureIndexId)));
        army.playPrepareSkill();
        Seconds(0.45f);
        Assert.Equal(280, ShaderValue(unit, UnitShaderData.StartFrameId));
    }

    [Fact]
    public void IdleSoldiers_SitDownOccasionally()
    {
        PackModel(Model);
        foreach (var (i, name) in ((string[])["idle_pre", "idle_loop", "idle_end"]).Index())
            Animations.SetData(Model, name, new SLGAniData { name = name, frame = 24, fps = 24, start_index = 500 + i });
        MakeTemplate(50, 10);
        Armies.AddForce(1, Model, 0, 50, false, playIdleAni: true, false, false);
        Until(static () => Units().All(static unit => unit.ChildCount == 2));

        // On average, one of them sits down within ten seconds.
        Transform? sitting = null;
        for (var i = 0; i < 500 && sitting == null; i++)
        {
            Seconds(1);
            sitting = Units().FirstOrDefault(static unit => ShaderValue(unit, UnitShaderData.StartFrameId) >= 500);
        }

        var startIndices = new List<float>();
        for (var i = 0; i < 15 && !startIndices.Contains(0); i++)
        {
            startIndices.Add(ShaderValue(sitting!, UnitShaderData.StartFrameId));
            Seconds(0.9f);
        }

        Assert.Equal([500, 501, 502, 0], startIndices.Distinct());
    }

    [Fact]
    public void PreviewArmy_UsesScreenLayerAndShadowSetting()
    {
        Pack("Model/Normal/17/17_shadow.assetbundle", ("17_shadow.object", "{}"));
        Pack("Model/Shadow/spot.assetbundle", ("spot.object", "{}"));
        var offset = new Vector3(1, 2, 3);
        Animations.SetModelShadowInfo(17, true, "spot", Vector3.Zero, Vector3.One, Vector3.Zero);
        MakeTemplate(50, 1);
        var screen = new SceneObject("screen");
        var army = Armies.AddDummpForce(17, 0, 50, screen, true, "UI", false, false, false)!;
        var unit = screen.Transform.GetChild(0);
        Until(() => unit.ChildCount == 1);
        Assert.Equal(Layers.IndexOf("UI"), unit.GetChild(0).SceneObject.Layer);

        // The model casts a real shadow, unless the player turns real shadows off.
        Armies.EnableRealShadowShader(false);
        Until(() => unit.ChildCount == 2);
        Animations.SetModelShadowInfo(17, true, "spot", offset, Vector3.One, Vector3.Zero);
        army.SetScale(2);
        army.RefrashShadow();
        var (model, shadow) = (unit.GetChild(0), unit.GetChild(1));
        Assert.Equal((new Vector3(2), new Vector3(2), 2 * offset), (model.LocalScale, shadow.LocalScale, shadow.LocalPosition));
        Assert.Equal(new Vector3(-2.5f, 0, 0), unit.LocalPosition);
        Armies.EnableRealShadowShader(true);
        Assert.Equal(1, unit.ChildCount);

        // The next army reuses the model.
        Armies.ClearAllForce();
        Armies.AddDummpForce(17, 0, 50, screen, true, "UI", false, false, false);
        Assert.True(model.SceneObject.ActiveInHierarchy);
        Armies.ClearAllForce();
        var pool = SceneObject.Find("UnitModelPool")!.Transform;
        Assert.Equal(2, pool.ChildCount);
        SLGUnitModelPool.Instance.clearPool();
        _game.RunFrames();
        Assert.Equal(0, pool.ChildCount);
    }

    [Fact]
    public void UnitInstTest_SpawnsInstancedAndSingleUnits()
    {
        var units = CharaSLGUnitMgr.instance;
        new SceneObject("try").AddComponent<SLGUnitInstTest>().create_num = 12;
        _game.RunFrames(2);
        Assert.Equal(new Vector3(-12, 0, -12), units.GetUnit(11, UnitType.UnitInst)!.localPosition);
        _game.Send(static sink => sink.OnKeyChanged(Key.Z, true, false));
        Assert.Equal((null, 20001), (units.GetUnit(1, UnitType.UnitInst), units.GetUnit(1, UnitType.Unit)!.model_id));
    }

    /// <summary>Packs a model and the default shadow.</summary>
    private void PackModel(int id)
    {
        Pack($"Model/Normal/{id}/{id}.assetbundle", ($"{id}.object", """{ "components": { "MeshRenderer": {} } }"""));
        Pack("Model/Shadow/Yingzi_01.assetbundle", ("Yingzi_01.object", "{}"));
    }

    private static float ShaderValue(Transform unit, int value) =>
        unit.SceneObject.GetInChildren<MeshRenderer>()!.PropertyBlock!.GetFloat(value);
}
