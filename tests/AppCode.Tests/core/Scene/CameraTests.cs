using AppCode.Tests.core.Events;
using GameEngine.Utils;

namespace AppCode.Tests.core.Scene;

public sealed class CameraTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly SceneObject _map = new("3DCamera");

    public CameraTests()
    {
        _map.AddComponent<Camera>();
        CameraUtils.InitCamera();
    }

    public void Dispose()
    {
        ToolCameraCtrl.Instance.Useable = false;
        CameraUtils.curCameraType = GameCameraType.None;
        _game.Dispose();
    }

    [Fact]
    public void SetCameraType_ActivatesOnlySelectedCamera()
    {
        var city = new SceneObject("city");
        city.AddComponent<Camera>();
        CameraUtils.InitMainCityCamera(city);

        CameraUtils.SetCameraType(GameCameraType.Camera_MainCity);
        Assert.Same(city, CameraUtils.GetCurCameraObj());
        Assert.False(_map.ActiveSelf);

        CameraUtils.InitCamera();
        Assert.Same(_map, CameraUtils.GetCurCameraObj());
        CameraUtils.SetCameraType(GameCameraType.Camera_MainCity);
        CameraUtils.SetCameraType(GameCameraType.Camera_3D);
        Assert.Equal(1200, CameraUtils.GetCurCamera()!.FarClip);
        Assert.False(city.ActiveSelf);

        city.DestroyNow();
        CameraUtils.SetCameraType(GameCameraType.Camera_MainCity);
        Assert.Null(CameraUtils.GetCurCameraObj());
        Assert.Contains(_game.Messages, message => message.Text.Contains("主城地图的镜头未就绪"));
    }

    [Fact]
    public void InitCamera_ConfiguresNewCamera_AndNotifiesScripts()
    {
        var listener = new FakeLuaFunction();
        EventDispatcher.AddEventLuaListener("CameraTypeChange", listener);
        _map.DestroyNow();
        var next = new SceneObject("3DCamera").AddComponent<Camera>();
        CameraUtils.InitCamera();
        EventDispatcher.RemoveAllEventLuaListener();

        Assert.Equal(1200, next.FarClip);
        Assert.Equal([GameCameraType.Camera_3D], Assert.Single(listener.Calls));
    }

    [Fact]
    public void BindCameraToObj_AttachesCameraToObject()
    {
        var anchor = new SceneObject("anchor").Transform;
        anchor.Position = Vector3.One;
        CameraUtils.ChangeCameraPos(5, 5, 5);
        CameraUtils.BindCameraToObj(anchor, new Vector3(0, 90, 0));

        Assert.Equal((anchor, Vector3.One), (_map.Transform.Parent, _map.Transform.Position));
        Assert.True(_map.Transform.Forward.IsCloseTo(Vector3.UnitX));
    }

    [Theory]
    [InlineData(10)]
    [InlineData(0.1f)]
    public void CalcCurCameraDistAngle_ReturnsGroundPointAndDistance(float height)
    {
        var ground = new SceneObject("ground") { Layer = Layers.IndexOf(LayerType.LAYER_GROUND) };
        ground.AddComponent<BoxCollider>().Size = new Vector3(1000, 0, 1000);
        CameraUtils.ChangeCameraPos(0, height, 0);
        CameraUtils.ChangeCameraRotate(45, 90, 0);

        CameraUtils.CalcCurCameraDistAngle(out var point, out var view);

        Assert.True(Vector3.Distance(new Vector3(height, 0, 0), point) < 0.01f, point.ToString());
        Assert.True(Vector4.Distance(new Vector4(45, 90, 1.4142f * height, 60), view) < 0.05f, view.ToString());
    }

    [Fact]
    public void ToolCamera_RotatesAlongShortestArc()
    {
        var tool = ToolCameraCtrl.Instance;
        tool._destHorAngle = 350;
        tool._destPos = new Vector3(5, 0, 5);
        tool.Reset();
        tool._destHorAngle = 10;
        tool.Useable = true;

        for (var i = 0; i < 30; i++)
        {
            _game.RunFrames();
            tool.Update();
            Assert.True(_map.Transform.EulerAngles.Y is > 349 or < 11);
        }

        Assert.Equal(70.5f, Vector3.Distance(tool._destPos, _map.Transform.Position), 0.01f);
    }
}
