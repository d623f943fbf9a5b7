using GameEngine.Utils;
using Plugins.Common;

namespace AppCode.Tests;

public sealed class LauncherTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Resolution_CanBeReducedAndRestored()
    {
        (_game.Window.Width, _game.Window.Height) = (1080, 2400);
        Assert.Equal(new Vector2(721, 1600), Launcher.DecResolution());
        Assert.Equal(Vector2.Zero, Launcher.DecResolution());
        Assert.Equal(new Vector2(1080, 2400), Launcher.SwitchResolution());
        Assert.Equal(new Vector2(720, 1600), Launcher.SwitchResolution());
        Assert.Equal((720, 1600), (_game.Window.Width, _game.Window.Height));
        Assert.Equal(new Vector2(1080, 2400), Launcher.ResetResolution());

        Assert.Equal(new Vector2(721, 1600), Launcher.SetResolutionScale(0.5f));
        Assert.Equal(new Vector2(1081, 2400), Launcher.SetResolutionScale(1));
        Assert.Equal(Vector2.Zero, Launcher.ResetResolution());
    }

    [Fact]
    public void SetFrameRate_AlsoChangesDefaultFrameRate()
    {
        var original = DriverConfig.defaultFrame;
        Launcher.SetFrameRate(30);
        Assert.Equal((30, 30), (_game.Engine.TargetFrameRate, DriverConfig.defaultFrame));
        DriverConfig.defaultFrame = original;
    }

    [Fact]
    public void DestroyingLauncher_StopsRenderingScene()
    {
        // An error in the script's shutdown must not affect anything else.
        LuaScriptMgr.Instance.Start(null);
        LuaScriptMgr.Instance.DoString("MainLua = { OnDestroy = function() error('not yet') end }");
        var camera = new SceneObject("3DCamera").AddComponent<Camera>();
        CameraUtils.InitCamera();
        new SceneObject("MonoObject").AddComponent<Launcher>().DestroyNow();
        Assert.Equal(0, camera.CullingMask);
    }
}
