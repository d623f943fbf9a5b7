using AppCode.Tests.ui;
using GameEngine.CharaSLG;
using GameEngine.Utils;

namespace AppCode.Tests.armies;

public sealed class CrowdPictureTests : PictureTest
{
    /// <summary>From near each figure is a square in the middle of the picture, from afar nothing.</summary>
    [Theory]
    [InlineData(0, 3, 0, true)]
    [InlineData(0, 3, 1, true)]
    [InlineData(0, 9, 1, false)]
    [InlineData(-50, 9, 1, false)]
    public void LargeCrowd_IsDrawnCoarselyOnlyFromAfar(float ground, float height, int hidden, bool isFine)
    {
        Pack("Model/Normal/7/7_inst.assetbundle",
            ("near.obj", "v -1 0 -1\nv -1 0 1\nv 1 0 1\nv 1 0 -1\nf 1 2 3\nf 1 3 4\n"),
            ("far.obj", "v 0 0 0\nv 0 0 0\nv 0 0 0\nf 1 2 3\n"),
            ("look.material", """{ "shader": "Unlit" }"""),
            ("7_inst.object", """{ "components": { "SLGUnitInstRenderer": { "mesh": "near", "far_mesh": "far", "material": "look" } } }"""));
        var camera = new SceneObject("3DCamera").AddComponent<Camera>();
        (camera.Transform.Position, camera.Transform.EulerAngles) = (new Vector3(0, ground + height, 0), new Vector3(90, 0, 0));
        camera.Background = new Color(0, 0, 0);
        CameraUtils.InitCamera();
        CharaSLGUnitMgr.instance.Init();

        var crowd = new ModelInstInfo(7);
        for (var i = 0; i < 200; i++)
        {
            var figure = new SLGUnitInst { localPosition = new Vector3(0, ground, 0) };
            figure.SetActive(i >= hidden);
            crowd.Add((UnitOwner.Soldiers, (ulong)i), figure);
        }

        // It begins to draw when it knows that there is no shadow.
        var bundles = SceneObject.Find("UnitNodeRoot/UnitNode_Inst")!.Transform;
        Until(() =>
        {
            crowd.Update(0, false);
            return bundles.ChildCount == 1 && HasLogged("InstShadow");
        });
        crowd.Update(0, false);
        Assert.Equal(isFine ? 1 : 0, Draw().GetPixel(Width / 2, Height / 2).r);
    }
}
