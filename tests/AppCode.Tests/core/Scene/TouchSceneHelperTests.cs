using GameEngine;
using GameEngine.Utils;
using Plugins.Utils;

namespace AppCode.Tests.core.Scene;

/// <summary>The camera looks straight down on a floor, so the axes of the screen and of the world match.</summary>
public sealed class TouchSceneHelperTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly List<string> _calls = [];
    private readonly List<Vector3> _offsets = [];
    private readonly Camera _camera;

    public TouchSceneHelperTests()
    {
        ScreenResizeHelper.Init();
        new SceneObject("gestures").AddComponent<TouchGestures>();
        var floor = new SceneObject("floor") { Layer = Layers.IndexOf(LayerType.LAYER_GRONDEL) };
        floor.AddComponent<BoxCollider>().Size = new Vector3(1000, 0.1f, 1000);
        _camera = new SceneObject("camera").AddComponent<Camera>();
        _camera.Transform.Position = new Vector3(0, 100, 0);
        _camera.Transform.EulerAngles = new Vector3(90, 0, 0);
        _game.RunFrames();
        Enable();
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Restart_ClearsScriptCallbacks()
    {
        SessionSingleton.EndAll(isRestart: true);
        TouchSceneHelper.instance.SetTouchState(true);
        Press(640, 360);
        Release();

        Assert.Empty(_calls);
    }

    [Fact]
    public void Press_WithoutMoving_Clicks()
    {
        Press(640, 360);
        Step();
        Release();

        Assert.Equal(["start", "move True", "click", "up"], _calls);
    }

    [Fact]
    public void Press_DoesNotClick_WhenFocusIsLost()
    {
        Press(640, 360);
        _game.Send(static input => input.OnFocusLost());
        Release();

        Assert.Equal(["start", "up"], _calls);
    }

    [Fact]
    public void Press_Clicks_EvenIfGesturesUpdateLast()
    {
        _ = new SceneObject("MonoObject");
        UpdateBindMgr.initMgr(false);
        var gestures = TouchGestures.Current!;
        gestures.Enabled = false;
        _game.RunFrames();
        gestures.Enabled = true;

        Press(640, 360);
        Release();

        Assert.Equal(["start", "move True", "click", "up"], _calls);
    }

    [Fact]
    public void Drag_MovesOppositeToFinger_WithInertia()
    {
        Press(640, 360);
        for (var x = 650; x <= 740; x += 10)
            Move(x, 360);
        var atRelease = _offsets[^1];
        Release();
        _calls.Clear();
        for (var i = 0; i < 200; i++)
            Step();

        Assert.True(atRelease.X < 0 && Math.Abs(atRelease.Z) < 0.01f);
        Assert.True(_offsets[^1].X < atRelease.X, "the glide goes on in the same direction");
        Assert.True(_calls.Count < 200, "the glide ends");
    }

    [Fact]
    public void PinchDuringDrag_ContinuesWithOtherFinger_WithoutClick()
    {
        Touch(1, TouchPhase.Began, 600);
        Touch(2, TouchPhase.Began, 700);
        Touch(2, TouchPhase.Moved, 720);
        Touch(1, TouchPhase.Ended, 600);
        Touch(2, TouchPhase.Moved, 730);
        Touch(2, TouchPhase.Ended, 730);

        Assert.Equal(["start", "move True", "two", "pinch", "start", "move False", "up"], _calls[..7]);
        Assert.DoesNotContain("click", _calls);
    }

    [Fact]
    public void Tap_Clicks_AfterTouchWasDisabledDuringPinch()
    {
        Touch(1, TouchPhase.Began, 600);
        Touch(2, TouchPhase.Began, 700);
        TouchSceneHelper.instance.DisableTouch();
        Touch(1, TouchPhase.Ended, 600);
        Touch(2, TouchPhase.Ended, 700);
        Enable();
        _calls.Clear();
        Touch(3, TouchPhase.Began, 600);
        Touch(3, TouchPhase.Ended, 600);

        Assert.Equal(["start", "move True", "click", "up"], _calls);
    }

    [Fact]
    public void UIPinch_IsNotPassedToScene_UntilDisabled()
    {
        TouchUIHelper.Instance.EnableTouch(_ => _calls.Add("screen"), (change, _) => _calls.Add($"{change}"), _ => _calls.Add("over"));
        Enable();
        Touch(1, TouchPhase.Began, 600);
        Touch(2, TouchPhase.Began, 700);
        Touch(2, TouchPhase.Moved, 720);
        Touch(1, TouchPhase.Ended, 600);
        Touch(2, TouchPhase.Ended, 720);
        Assert.Equal(["screen", "20", "over"], _calls);

        _calls.Clear();
        TouchUIHelper.Instance.DisableTouch();
        Assert.Equal(-1, TouchGestures.Current!.PickableLayers);
        Press(640, 360);
        Release();
        Assert.Contains("click", _calls);
    }

    /// <summary>Players tap the map right after they have moved it. That is no double click.</summary>
    [Theory]
    [InlineData(14, true)]
    [InlineData(15, false)]
    public void Release_Clicks_OnlyBelowDragThreshold(int pixels, bool clicks)
    {
        Press(640, 360);
        Move(640 + pixels, 360);
        Move(640, 360);
        Release();
        Press(640, 360);

        Assert.Equal((clicks, clicks), (_calls.Contains("click"), Engine.Current.UI.Events.IsSecondClick));
    }

    [Theory]
    [InlineData(9, 9.45f, 8.58f)]
    [InlineData(0, 10.2f, 10)]
    [InlineData(2000, 0, 0)]
    public void SpringDampen_ReducesSpeed(float strength, float distance, float speed)
    {
        var damped = GameObjectHelper.SpringDampen(new Vector2(10, 0), strength, 1 / 60f);

        Assert.Equal(distance, damped.X, 0.01f);
        Assert.Equal(speed, damped.Z, 0.01f);
    }

    [Theory]
    [InlineData(0, 0, 0.05f, 0.5f, 1)]
    [InlineData(640, 360, 0.5f, 0.5f, 0)]
    [InlineData(640, 720, 0.5f, 0.75f, 1)]
    public void GetFixGesture_MovesPositionAwayFromEdges(float x, float y, float expectedX, float expectedY, float flag)
    {
        var position = TouchSceneHelper.GetFixGesture(new Vector2(x, y));

        Assert.Equal(expectedX * 1280, position.X, 0.1f);
        Assert.Equal(expectedY * 720, position.Y, 0.1f);
        Assert.Equal(flag, position.Z);
    }

    private void Enable() => TouchSceneHelper.instance.EnableTouch(
        _camera, true, () => _calls.Add("start"), (offset, canClick) => { _offsets.Add(offset); _calls.Add($"move {canClick}"); },
        _ => _calls.Add("click"), () => _calls.Add("up"), _ => _calls.Add("two"), (delta, _) => _calls.Add("pinch"),
        LayerType.LAYER_GRONDEL, false);

    private void Touch(long finger, TouchPhase phase, float x)
    {
        _game.Send(input => input.OnFingerChanged(finger, phase, new Vector2(x, 360)));
        TouchSceneHelper.instance.Update((float)TestGame.FrameSeconds);
    }

    private void Press(float x, float y) => _game.Send(
        input => input.OnPointerMoved(new Vector2(x, y)), input => input.OnPointerButtonChanged(0, true));

    private void Move(float x, float y)
    {
        _game.Send(input => input.OnPointerMoved(new Vector2(x, y)));
        TouchSceneHelper.instance.Update((float)TestGame.FrameSeconds);
    }

    private void Release() => _game.Send(input => input.OnPointerButtonChanged(0, false));

    private void Step()
    {
        _game.RunFrames();
        TouchSceneHelper.instance.Update((float)TestGame.FrameSeconds);
    }
}
