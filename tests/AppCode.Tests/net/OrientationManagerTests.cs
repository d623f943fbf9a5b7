using GameEngine.Utils;
using Plugins.Common;
using Plugins.Utils;

namespace AppCode.Tests.net;

public sealed class OrientationManagerTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly List<(int Old, int New)> _rotations = [];

    public void Dispose()
    {
        OrientationManager.Release();
        ScreenResizeHelper.RemoveAllCallback();
        _game.Dispose();
    }

    [Fact]
    public void Resize_IsReportedAsRotation_OnlyWhenOrientationChanges()
    {
        (_game.Window.Width, _game.Window.Height) = (1080, 2340);
        ScreenResizeHelper.Init();
        DriverConfig.isPortrait = true;
        ScreenResizeHelper.AddCallback(() => DriverConfig.isPortrait = ScreenResizeHelper.height >= ScreenResizeHelper.width);
        var scaler = MakeCanvas();
        _game.RunFrames();
        OrientationManager.SetCanvasScale(scaler);
        Assert.Equal((new Vector2(720, 1280), 0f), (scaler.ReferenceResolution, scaler.HeightWeight));

        var manager = OrientationManager.Instance!;
        manager.SetOnRotate((old, now) => _rotations.Add((old, manager.Orientation == now ? now : -1)));
        _game.RunFrames(2);
        Assert.Equal(OrientationManager.PORTRAIT, manager.Orientation);

        (_game.Window.Width, _game.Window.Height) = (1000, 1200);
        _game.RunFrames(2);
        Assert.Equal((new Vector2(720, 1280), 1f), (scaler.ReferenceResolution, scaler.HeightWeight));
        Assert.Empty(_rotations);

        (_game.Window.Width, _game.Window.Height) = (2340, 1080);
        _game.RunFrames(2);
        Assert.Equal([(1, 3)], _rotations);
        Assert.Equal((new Vector2(1280, 720), 1f), (scaler.ReferenceResolution, scaler.HeightWeight));
    }

    [Fact]
    public void CanvasScale_IsCorrect_WhenWindowChangesDuringRestart()
    {
        var scaler = SetUpCanvas();
        Resize(2400, 600);
        Assert.Equal(1, scaler.HeightWeight);

        OrientationManager.Release();
        scaler.SceneObject.DestroyNow();
        Resize(600, 1500);
        scaler = SetUpCanvas();
        Assert.Equal(0, scaler.HeightWeight);
        Resize(2400, 600);
        Assert.Equal(1, scaler.HeightWeight);

        CanvasScaler SetUpCanvas()
        {
            var canvas = MakeCanvas();
            OrientationManager.Init();
            OrientationManager.SetCanvasScale(canvas);
            _game.Engine.UI.UpdateCanvases();       // the layout of a scene is updated before its components start
            _game.RunFrames(2);
            return canvas;
        }

        void Resize(int width, int height)
        {
            (_game.Window.Width, _game.Window.Height) = (width, height);
            ScreenResizeHelper.Update();
            _game.RunFrames(2);
        }
    }

    [Fact]
    public void Instance_IsNull_WithoutRootCanvas()
    {
        Assert.True(OrientationManager.Instance == null);
        OrientationManager.SetCanvasScale(null);
        Assert.Equal(["[OM] init", "[OM] set canvas scale"], _game.Messages.Select(message => message.Text));
    }

    private static CanvasScaler MakeCanvas()
    {
        var canvas = new SceneObject("Canvas").AddComponent<Canvas>();
        canvas.UIRect.SetParent(new SceneObject("UIRoot").Transform, false);
        return canvas.AddComponent<CanvasScaler>();
    }
}
