using AppCode.Tests.ui;
using GameEngine.CharaSLG;
using GameEngine.Utils;

namespace AppCode.Tests.armies;

public sealed class InstancingRenderTests : RenderTest
{
    /// <summary>The detailed mesh is a square in the center of the image, and the simplified one is empty.</summary>
    [Theory]
    [InlineData(0, 3, 0, true)]
    [InlineData(0, 3, 1, true)]
    [InlineData(0, 9, 1, false)]
    [InlineData(-50, 9, 1, false)]
    public void ManyUnits_UseSimplifiedMesh_OnlyWhenZoomedOut(float groundHeight, float cameraDistance, int hidden, bool isDetailed)
    {
        Pack("Model/Normal/7/7_inst.assetbundle",
            ("near.obj", "v -1 0 -1\nv -1 0 1\nv 1 0 1\nv 1 0 -1\nf 1 2 3\nf 1 3 4\n"),
            ("far.obj", "v 0 0 0\nv 0 0 0\nv 0 0 0\nf 1 2 3\n"),
            ("look.material", """{ "shader": "Unlit" }"""),
            ("7_inst.object", """{ "components": { "SLGUnitInstRenderer": { "mesh": "near", "far_mesh": "far", "material": "look" } } }"""));
        LookDown(groundHeight + cameraDistance);

        var instances = new ModelInstInfo(7);
        for (var i = 0; i < 200; i++)
        {
            var unit = new SLGUnitInst { localPosition = new Vector3(0, groundHeight, 0) };
            unit.SetActive(i >= hidden);
            instances.Add((ArmyType.Soldiers, (ulong)i), unit);
        }

        // Rendering starts once the request for the shadow has failed.
        var bundles = SceneObject.Find("UnitNodeRoot/UnitNode_Inst")!.Transform;
        Until(() =>
        {
            instances.Update(0, false);
            return bundles.ChildCount == 1 && HasLogged("InstShadow");
        });
        instances.Update(0, false);
        Assert.Equal(isDetailed ? 1 : 0, Draw().GetPixel(Width / 2, Height / 2).r);
    }

    [Fact]
    public void InstancedUnits_AreRenderedWithTheirModel_UntilRemoved()
    {
        // White with the first texture, black with the second one.
        const string shader = """
            #instanced float _TexIndex 0
            #vertex
            out float light;
            void main() { light = 1.0 - _TexIndex; gl_Position = _ViewProjection * vec4(ToWorld(aPosition), 1); }
            #fragment
            in float light;
            void main() { pixel = vec4(vec3(light), 1); }
            """;

        // The first model is in the center of the image, the second one to the right of it.
        foreach (var (model, left) in new[] { (7, -1), (8, 1) })
        {
            Pack($"Model/Normal/{model}/{model}_inst.assetbundle",
                ("body.obj", $"v {left} 0 -1\nv {left} 0 1\nv {left + 2} 0 1\nv {left + 2} 0 -1\nf 1 2 3\nf 1 3 4\n"),
                ("look.shader", shader), ("look.material", """{ "shader": "look" }"""),
                ($"{model}_inst.object", """{ "components": { "SLGUnitInstRenderer": { "mesh": "body", "material": "look" } } }"""));
        }

        new SceneObject("Steps").AddComponent<UpdateBindMgr>();
        CharaSLGAniDataMgr.instance.loadcomplete = CharaSLGAniDataMgr.instance.start_load = true;
        LookDown(3);
        var units = CharaSLGUnitMgr.instance;
        var ship = new SceneObject("ship").Transform;
        var unit = units.AddUnit(ArmyType.Soldiers, 1, 7, ship, null, false, UnitType.UnitInst, true);
        Until(() => ReadPixels() == (1, 0));
        units.ChangeUnitModel(ArmyType.Soldiers, 1, 8, UnitType.UnitInst);
        Until(() => ReadPixels() == (0, 1));
        ship.Position = new Vector3(-2, 0, 0);
        Assert.Equal((1, 0), ReadPixels());
        unit.localPosition = new Vector3(2, 0, 0);
        Assert.Equal((0, 1), ReadPixels());

        CharaSLGAniDataMgr.instance.SetDataTexCnt(8, 3);
        foreach (var change in (Action<bool>[])[
            isDone => unit.tex_index = isDone ? 1 : 0,
            isDone => unit.scale = isDone ? 3 : 1,
            isDone => unit.localEulerAngles = new Vector3(0, isDone ? 180 : 0, 0),
            isDone => unit.SetActive(!isDone)])
        {
            change(true);
            Assert.Equal((0, 0), ReadPixels());
            change(false);
            Assert.Equal((0, 1), ReadPixels());
        }

        CharaSLGForceMgr.Instance.SetBigMapUnitVisible(false);
        Assert.Equal((0, 0), ReadPixels());
        CharaSLGForceMgr.Instance.SetBigMapUnitVisible(true);
        Assert.Equal((0, 1), ReadPixels());
        units.RemoveUnit(ArmyType.Soldiers, 1, UnitType.UnitInst);
        Assert.Equal((0, 0), ReadPixels());

        // The pool destroys unused models after a few cleanups.
        SLGUnitModelPool.Instance.GCCnt += 3;
        SLGUnitModelPool.Instance.ReleaseUnuseRes();
        _game.RunFrames();
        Assert.Equal(0, SceneObject.Find("UnitNodeRoot/UnitNode_Inst")!.Transform.ChildCount);

        (float Center, float Right) ReadPixels()
        {
            var image = Draw();
            return (image.GetPixel(Width / 2, Height / 2).r, image.GetPixel(Width - 10, Height / 2).r);
        }
    }

    private static void LookDown(float height)
    {
        var camera = new SceneObject("3DCamera").AddComponent<Camera>();
        (camera.Transform.Position, camera.Transform.EulerAngles) = (new Vector3(0, height, 0), new Vector3(90, 0, 0));
        camera.BackgroundColor = new Color(0, 0, 0);
        CameraUtils.InitCamera();
        CharaSLGUnitMgr.instance.Init();
    }
}
