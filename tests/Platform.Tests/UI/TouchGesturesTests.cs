namespace Platform.Tests.UI;

public sealed class TouchGesturesTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly TouchGestures _gestures = new SceneObject("gestures").AddComponent<TouchGestures>();
    private readonly List<string> _log = [];

    public TouchGesturesTests()
    {
        RecordGestures("");
        _game.RunFrames();
    }

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(Key.None, "press 3,4", "held 3,4", "release 3,4")]
    [InlineData(Key.LeftControl, "two", "two over")]
    public void MouseDrag_ActsAsOneFinger_OrTwoWithCtrl(Key held, params string[] expected)
    {
        _game.Send(input => input.OnKeyChanged(held, isDown: true, isRepeat: false));
        _game.Send(input => input.OnPointerMoved(new Vector2(3, 4)), input => input.OnPointerButtonChanged(0, true));
        _game.Send();
        _game.Send(input => input.OnPointerButtonChanged(0, false));
        Assert.Equal(expected, _log);

        _game.Send(input => input.OnPointerButtonChanged(0, true));
        Assert.Equal(held == Key.None, Engine.Current.UI.Events.IsSecondClick);
    }

    [Fact]
    public void ClickWithinOneFrame_SendsPressAndRelease()
    {
        _game.Send(input => input.OnPointerButtonChanged(0, true), input => input.OnPointerButtonChanged(0, false));
        _game.Send();

        Assert.Equal(["press 0,0", "release 0,0"], _log);
    }

    [Fact]
    public void Wheel_SimulatesPinch()
    {
        var distances = new List<float>();
        _gestures.Listeners.PinchHeld = gesture => distances.Add(gesture.FingerDistance);
        _game.Send(input => input.OnWheelScrolled(new Vector2(0, 0.5f)), input => input.OnWheelScrolled(new Vector2(0, 0.5f)));
        _game.RunFrames(60);

        Assert.Equal(["two", "two over"], _log);
        Assert.InRange(distances[^1] - distances[0], 60, 90);
        Assert.Equal(distances.Order(), distances);
    }

    [Fact]
    public void Wheel_ContinuesSmoothly_AfterSlowFrames()
    {
        var distances = new List<float>();
        _gestures.Listeners.PinchHeld = gesture => distances.Add(gesture.FingerDistance);
        for (var i = 0; i < 5; i++)
        {
            _game.Time.Advance(0.1);
            _game.Send(input => input.OnWheelScrolled(new Vector2(0, 1)));
        }

        _game.RunFrames(60);

        Assert.Equal(["two", "two over"], _log);
        Assert.Equal(distances.Order(), distances);
        Assert.InRange(distances[^1], 400 + 5 * 85, 400 + 5 * 90);
    }

    [Fact]
    public void PressAfterWheel_EndsZoom_AndCounts()
    {
        _game.Send(input => input.OnWheelScrolled(new Vector2(0, 1)));
        _game.RunFrames(5);
        _game.Send(input => input.OnPointerButtonChanged(0, true));
        _game.Send(input => input.OnPointerButtonChanged(0, false));

        Assert.Equal(["two", "two over", "press 0,0", "release 0,0"], _log);
    }

    [Fact]
    public void RemainingFinger_ContinuesAsHold_AfterPinch()
    {
        _game.Send(input => input.OnFingerChanged(7, TouchPhase.Began, new Vector2(0, 0)));
        _game.Send(input => input.OnFingerChanged(9, TouchPhase.Began, new Vector2(30, 40)));
        _game.Send(input => input.OnFingerChanged(7, TouchPhase.Ended, new Vector2(0, 0)));
        _game.Send(input => input.OnFingerChanged(9, TouchPhase.Moved, new Vector2(50, 40)));
        _game.Send(input => input.OnFingerChanged(9, TouchPhase.Ended, new Vector2(50, 40)));

        Assert.Equal(["press 0,0", "two", "two over", "held 30,40", "held 50,40", "release 50,40"], _log);
    }

    [Fact]
    public void SecondFinger_StartsPinch()
    {
        _game.Send(input => input.OnFingerChanged(7, TouchPhase.Began, new Vector2(0, 0)));
        _game.Send(input => input.OnFingerChanged(9, TouchPhase.Began, new Vector2(30, 40)));
        Assert.Equal(2, _gestures.FingerCount);
        _game.Send(input => input.OnFingerChanged(9, TouchPhase.Ended, new Vector2(30, 40)));

        Assert.Equal(["press 0,0", "two", "two over", "held 0,0"], _log);
    }

    [Fact]
    public void LiftingOneOfThreeFingers_StartsNewPinch()
    {
        _game.Send(input => input.OnFingerChanged(7, TouchPhase.Began, new Vector2(0, 0)));
        _game.Send(input => input.OnFingerChanged(9, TouchPhase.Began, new Vector2(30, 40)));
        _game.Send(input => input.OnFingerChanged(11, TouchPhase.Began, new Vector2(600, 40)));
        _game.Send(input => input.OnFingerChanged(7, TouchPhase.Ended, new Vector2(0, 0)));

        Assert.Equal(["press 0,0", "two", "two over", "two"], _log);
    }

    [Fact]
    public void EndOfPinch_ReportsLastPointBetweenFingers()
    {
        var end = Vector2.Zero;
        _gestures.Listeners.PinchReleased = gesture => end = gesture.Position;
        _game.Send(
            input => input.OnFingerChanged(7, TouchPhase.Began, new Vector2(10, 0)),
            input => input.OnFingerChanged(9, TouchPhase.Began, new Vector2(30, 40)));
        _game.Send(input => input.OnFingerChanged(9, TouchPhase.Ended, new Vector2(30, 40)));

        Assert.Equal(new Vector2(20, 20), end);
    }

    [Fact]
    public void PressOnUI_IsNoGesture()
    {
        _gestures.IsOverUI = _ => true;
        _game.Send(input => input.OnWheelScrolled(Vector2.One));
        _game.Send(input => input.OnPointerButtonChanged(0, true));
        _game.Send(input => input.OnPointerButtonChanged(0, false));

        Assert.Empty(_log);
    }

    [Fact]
    public void UIMode_SuspendsListeners_UntilItEnds()
    {
        _gestures.IsUIMode = true;
        RecordGestures("ui ");
        _game.Send(input => input.OnPointerButtonChanged(0, true));
        _game.Send(input => input.OnPointerButtonChanged(0, false));
        _gestures.IsUIMode = false;
        _game.Send(input => input.OnPointerButtonChanged(0, true));

        Assert.Equal(["ui press 0,0", "ui release 0,0", "press 0,0"], _log);
    }

    private void RecordGestures(string prefix)
    {
        var listeners = _gestures.Listeners;
        listeners.PressStarted = gesture => _log.Add($"{prefix}press {Format(gesture)}");
        listeners.PressHeld = gesture => _log.Add($"{prefix}held {Format(gesture)}");
        listeners.PressReleased = gesture => _log.Add($"{prefix}release {Format(gesture)}");
        listeners.PinchStarted = _ => _log.Add($"{prefix}two");
        listeners.PinchReleased = _ => _log.Add($"{prefix}two over");
    }

    private static string Format(Gesture gesture) => $"{gesture.Position.X},{gesture.Position.Y}";
}
