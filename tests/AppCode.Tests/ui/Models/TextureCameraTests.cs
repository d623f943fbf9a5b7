namespace AppCode.Tests.ui.Models;

public sealed class TextureCameraTests : IDisposable
{
    private readonly Screen _screen = new();
    private readonly UITextureCameraMgr _manager = UITextureCameraMgr.instance;

    public TextureCameraTests() => _manager.Init();

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void DestroyCamera_PoolsFewCamerasPerSize()
    {
        var cameras = Enumerable.Range(0, 6).Select(i => _manager.getUITextureCamera("general", 512, 512)).ToArray();
        foreach (var camera in cameras)
            Assert.True(_manager.destroyCamera(camera));
        Assert.False(_manager.destroyCamera(cameras[0]));
        Assert.False(cameras[0].IsActive());
        Assert.Equal("[ModelTex总数] - 0/5\n", _manager.GetMTInfoString(true));
        Assert.Same(cameras[4], _manager.getUITextureCamera("other", 512, 512));
        Assert.True(cameras[4].IsActive());
        Assert.Equal("[ModelTex总数] - 1/4\n[512x512] - 1/4\n[other] - 1/0\n[general] - 0/4\n", _manager.GetMTInfoString(false));

        var large = _manager.getUITextureCamera("large", 1024, 1024);
        _manager.destroyCamera(large);
        Assert.False(large.IsActive());
        _screen.Game.RunFrames();
        Assert.True(large.GetGameObject() == null);

        _manager.Destroy();
        _screen.Game.RunFrames();
        Assert.All(cameras, static camera => Assert.True(camera.GetGameObject() == null));
    }

    [Fact]
    public void CameraDestroyedByScript_IsNotReused()
    {
        var camera = _manager.getUITextureCamera("general", 256, 256);
        camera.destory();
        _manager.destroyCamera(camera);
        Assert.NotSame(camera, _manager.getUITextureCamera("general", 256, 256));
    }

    [Theory]
    [InlineData(2)]
    [InlineData(40)]
    public void SetCameraRotate_KeepsModelCentered(float height)
    {
        var camera = _manager.getUITextureCamera("general", 256, 256);
        var model = new SceneObject("model");
        camera.AttachObject(model, height);
        camera.SetCameraRotate(20, 130, 0);
        var view = camera.camera.WorldToViewportPoint(model.Transform.Position);
        Assert.Equal((0.5f, 0.5f), (MathF.Round(view.X, 3), MathF.Round(view.Y, 3)));
        Assert.InRange(view.Z, camera.camera.NearClip, camera.camera.FarClip);
        Assert.InRange(camera.camera.FarClip, 0, view.Z + 60);      // the next model is 100 units away
        Assert.Equal(130, camera.camera.Transform.LocalEulerAngles.Y, 0.1f);

        var image = _screen.Add<RawImage>("picture", _screen.Root);
        camera.setTexture(image, resetShader: false);
        Assert.Equal(camera.camera.TargetTexture, image.Texture);
    }

    [Fact]
    public void SceneAtOrigin_IsViewedFromRequestedPosition()
    {
        var rig = _manager.getUITextureCamera("set", 256, 256);
        var camera = rig.camera;
        rig.AttachScene();
        rig.SetCameraParam(0, 5, 0, 90, 0, 0, 40);
        Check(5);
        rig.SetCameraPosition(0, 500, 0);
        Check(500);

        rig.SetOrthographicCamera(0, 0, -7, 0, 0, 0, 1, 9);
        rig.SetCameraSize(4);
        Check(7);
        Assert.Equal(1, camera.WorldToViewportPoint(new Vector3(0, 2, 0)).Y, 0.001f);
        rig.ResetOrthographicCamera();
        Assert.False(camera.IsOrthographic);

        void Check(float distance)
        {
            var view = camera.WorldToViewportPoint(Vector3.Zero);
            Assert.Equal((0.5f, 0.5f, distance), (MathF.Round(view.X, 3), MathF.Round(view.Y, 3), MathF.Round(view.Z, 3)));
            Assert.InRange(view.Z, camera.NearClip, camera.FarClip);
        }
    }
}
