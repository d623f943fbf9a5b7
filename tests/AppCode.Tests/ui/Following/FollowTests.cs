using GameEngine.GameUse;
using GameEngine.Utils;

namespace AppCode.Tests.ui.Following;

/// <summary>Both cameras see 1280 × 720 units around the origin.</summary>
public sealed class FollowTests : IDisposable
{
    private static readonly Vector3 s_offscreenPosition = new(-20000, -20000, 0);

    private readonly Screen _screen = new();
    private readonly UIRect _nameplate;
    private readonly SceneObject _city = new("City");

    public FollowTests()
    {
        new SceneObject("Steps").AddComponent<UpdateBindMgr>();
        AddCamera("3DCamera");
        AddCamera("UICamera").Transform.SetParent(new SceneObject("UIRoot").Transform);
        CameraUtils.InitCamera();
        _nameplate = _screen.Add<Image>("plate", _screen.Root).UIRect;
    }

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void BoundElement_IsOffscreen_WhileTargetIsOutOfView()
    {
        var follow = UIFollowTargetMgr.instance;
        follow.BindWorldObj(_nameplate.SceneObject, _city, new Vector3(0, 10, 0), false);
        MoveCity(1.29f);
        Assert.Equal(0.79f * 1280, _nameplate.Position.X, 0.01f);
        Assert.Equal(10, _nameplate.Position.Y, 0.01f);
        MoveCity(1.31f);
        Assert.Equal(s_offscreenPosition, _nameplate.LocalPosition);
        MoveCity(0.5f);
        Assert.Equal(0, _nameplate.Position.X, 0.01f);

        _city.SetActive(false);
        _screen.Game.RunFrames();
        Assert.Equal(s_offscreenPosition, _nameplate.LocalPosition);

        _city.SetActive(true);
        follow.UnBind(_nameplate.SceneObject);
        MoveCity(0.5f);
        Assert.Equal(s_offscreenPosition, _nameplate.LocalPosition);

        void MoveCity(float fraction)
        {
            _city.Transform.Position = new Vector3((fraction - 0.5f) * 1280, 0, 0);
            _screen.Game.RunFrames();
        }
    }

    [Fact]
    public void BoundElement_UsesCityCamera_InCity()
    {
        var follow = UIFollowTargetMgr.instance;
        follow.BindWorldObj(_nameplate.SceneObject, _city, Vector3.Zero, false);
        _screen.Game.RunFrames();
        var camera = AddCamera("CityCamera");
        camera.Transform.Position += new Vector3(100, 0, 0);
        CameraUtils.InitMainCityCamera(camera.SceneObject);
        CameraUtils.SetCameraType(GameCameraType.Camera_MainCity);
        _screen.Game.RunFrames();
        Assert.Equal(-100, _nameplate.Position.X, 0.1f);
    }

    [Fact]
    public void BindWorldPos_RemovesBinding_WhenOutOfView()
    {
        var follow = UIFollowTargetMgr.instance;
        follow.BindWorldPos(_nameplate.SceneObject, new Vector3(5000, 0, 0), true);
        _screen.Game.RunFrames();
        Assert.Equal(s_offscreenPosition, _nameplate.LocalPosition);
        _nameplate.LocalPosition = Vector3.Zero;
        _screen.Game.RunFrames();
        Assert.Equal(Vector3.Zero, _nameplate.LocalPosition);
    }

    [Fact]
    public void BindModelRTObj_UsesPixelsFromCenter()
    {
        var follow = UIFollowTargetMgr.instance;
        _city.Transform.Position = new Vector3(0.25f * 1280, 0, 0);
        follow.BindModelRTObj(_nameplate.SceneObject, _city, Vector3.Zero, CameraUtils.GetCurCamera(), new Vector2(512, 256));
        _screen.Game.RunFrames();
        Assert.Equal(new Vector3(128, 0, 0), _nameplate.LocalPosition);
    }

    [Fact]
    public void BoundElement_StaysInPlace_WithoutCameras()
    {
        SceneObject.Find("UIRoot")!.DestroyNow();
        var follow = UIFollowTargetMgr.instance;
        var before = _nameplate.LocalPosition;
        follow.BindWorldObj(_nameplate.SceneObject, _city, Vector3.Zero, false);
        _screen.Game.RunFrames();
        Assert.Equal(before, _nameplate.LocalPosition);
        Assert.Equal(Vector3.Zero, follow.CalcUIObjGroundPos(_nameplate.SceneObject));
    }

    [Fact]
    public void CalcUIObjGroundPos_ScalesScreenToUpperRightQuarter()
    {
        var follow = UIFollowTargetMgr.instance;
        new SceneObject("ground") { Layer = Layers.IndexOf("Bound") }.AddComponent<BoxCollider>().Size = new Vector3(2000, 2000, 2);
        follow.GetGameCamera();
        _nameplate.Position = new Vector3(-640 + 320, -360 + 72, 0);
        var position = follow.CalcUIObjGroundPos(_nameplate.SceneObject);
        Assert.Equal(new Vector3(160, 36, -1), Vector3.Round(position));
    }

    [Fact]
    public void UIFollowTarget_FollowsSmoothly_UntilTargetIsOutOfView()
    {
        var follower = _nameplate.AddComponent<UIFollowTarget>();
        (follower.lerp_value, follower.UseBigmapCamera) = (32, true);
        _nameplate.Position = Vector3.Zero;
        follower.target = _city.Transform;
        _city.Transform.Position = new Vector3(100, 0, 0);
        _screen.Game.RunFrames();
        Assert.Equal(50, _nameplate.Position.X, 0.1f);
        Assert.Equal(90, follower.GetToGameObjectAngle(_city), 0.1f);
        follower.ForceTarget();
        Assert.Equal(100, _nameplate.Position.X, 0.1f);

        _city.Transform.Position = new Vector3(3000, 0, 0);
        _screen.Game.RunFrames();
        Assert.Equal(new Vector3(-10000, -10000, 0), _nameplate.LocalPosition);
        Assert.False(follower.Enabled);
        Assert.Null(follower.target);

        // A new target is followed again, without a flight from the off-screen position.
        follower.SetTarget(new SceneObject("Camp").Transform);
        Assert.Equal(0, _nameplate.Position.X, 0.1f);
    }

    [Theory]
    [InlineData(0, 100, 0)]
    [InlineData(100, 0, -90)]
    [InlineData(0, -100, 180)]
    public void GetToGameObjectAngle_MeasuresFromUpDirection(float x, float y, float angle)
    {
        _nameplate.Position = new Vector3(x, y, 0);
        Assert.Equal(angle, _nameplate.AddComponent<UIFollowTarget>().GetToGameObjectAngle(_city), 0.1f);
    }

    [Fact]
    public void UIFollowTarget_IsDisabled_UntilTargetIsSet()
    {
        var follower = _nameplate.AddComponent<UIFollowTarget>();
        _screen.Game.RunFrames();
        Assert.False(follower.Enabled);
        Assert.DoesNotContain(_screen.Game.Messages, static message => message.Kind != MessageKind.Info);

        var copy = _nameplate.SceneObject.Instantiate(parent: _screen.Root).GetComponent<UIFollowTarget>()!;
        follower.SetTarget(_city.Transform);
        copy.SetTarget(_city.Transform);
        _city.Transform.Position = new Vector3(100, 0, 0);
        _screen.Game.RunFrames();
        Assert.Equal((100, 100), (_nameplate.Position.X, copy.UIRect.Position.X));
    }

    private static Camera AddCamera(string name)
    {
        var camera = new SceneObject(name).AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        (camera.IsOrthographic, camera.OrthographicSize) = (true, 360);
        return camera;
    }
}
