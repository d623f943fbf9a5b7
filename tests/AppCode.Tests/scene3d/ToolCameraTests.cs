using GameEngine.Utils;

namespace AppCode.Tests.scene3d;

public sealed class ToolCameraTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose()
    {
        ToolCameraCtrl.Instance.LockTarget(null);
        ToolCameraCtrl.Instance.Useable = false;
        _game.Dispose();
    }

    [Fact]
    public void ToolCamera_MovesSmoothlyToLockedTarget()
    {
        var camera = new SceneObject("3DCamera").AddComponent<Camera>().Transform;
        CameraUtils.InitCamera();
        camera.Position = new Vector3(0, 40, 0);
        var (tool, cart) = (ToolCameraCtrl.Instance, new SceneObject("cart").Transform);
        cart.Position = new Vector3(90, 0, 0);
        tool.UseOrgPosReset(new Vector3(0, 0, 1));
        tool.LockTarget(cart);
        tool.Useable = true;
        Move(1);
        Assert.InRange(Vector3.Distance(new Vector3(0, 40, 0), camera.Position), 0, 5);
        Move(900);
        Assert.Equal(ToolCameraCtrl.default_distance, Vector3.Distance(cart.Position, camera.Position), 0.1f);

        void Move(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                _game.RunFrames();
                tool.Update();
            }
        }
    }
}
