using GameEngine.SceneNS;
using GameEngine.Utils;

namespace AppCode.Tests.core.Scene;

public sealed class SceneObjDistHideTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Children_AreActive_OnlyNearCamera()
    {
        var camera = new SceneObject("3DCamera");
        camera.AddComponent<Camera>();
        CameraUtils.InitCamera();
        var group = new SceneObject("Group");
        var (near, far) = (new SceneObject("near"), new SceneObject("far"));
        near.Transform.SetParent(group.Transform, false);
        far.Transform.SetParent(group.Transform, false);
        far.Transform.LocalPosition = new Vector3(30, 0, 0);
        group.AddComponent<SceneObjDistHide>();
        _game.RunFrames();
        Assert.True(far.ActiveSelf);

        camera.Transform.Position = new Vector3(0, 1, 0);
        _game.RunFrames();
        Assert.Equal((true, false), (near.ActiveSelf, far.ActiveSelf));

        // Short movements have no effect until they add up.
        near.DestroyNow();
        camera.Transform.Position = new Vector3(8, 0.9f, 0);
        _game.RunFrames();
        Assert.True(far.ActiveSelf);
    }
}
