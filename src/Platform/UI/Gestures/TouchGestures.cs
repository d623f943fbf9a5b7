namespace Platform;

/// <summary>
/// Tells one finger from two. The mouse counts as the first finger; the wheel, and a drag with Ctrl held, count as two.
/// </summary>
public sealed class TouchGestures : Component, IStep
{
    private const int NoFinger = -1;

    /// <summary>Pixels that one turn of the wheel spreads the two fingers.</summary>
    private const float WheelPixels = 90;

    /// <summary>The part of the wheel's way that one second at this rate leaves over is tiny: it glides.</summary>
    private const float WheelRate = 14;

    private const float FirstTwoFingerDistance = 400;

    private readonly Gesture _held = new();
    private GestureListeners? _parked;
    private int _pressedFinger = NoFinger;
    private bool _isTwo;
    private float _wheelLeft;
    private float _twoDistance;

    /// <summary>The gestures of the loaded scene, or none.</summary>
    public static TouchGestures? Current { get; private set; }

    public GestureListeners Listeners { get; private set; } = new();

    /// <summary>Those of the scene, also while a screen has the gestures to itself.</summary>
    public GestureListeners SceneListeners => _parked ?? Listeners;

    /// <summary>The layers whose objects a press may pick, one bit each.</summary>
    public int PickableLayers { get; set; } = -1;

    /// <summary>Tells whether a screen at that place takes the press; such a press is no gesture.</summary>
    public Func<Vector2, bool> IsCovered { get; set; } = static place => Engine.Current.Ui.Events.IsCovered(place);

    /// <summary>Whether a screen has the gestures to itself: the listeners before it are parked until it ends.</summary>
    public bool IsUiMode
    {
        get => _parked != null;
        set
        {
            if (value == IsUiMode)
                return;

            if (value)
                (_parked, Listeners) = (Listeners, new GestureListeners());
            else
                (Listeners, _parked) = (_parked!, null);
        }
    }

    public int FingerCount
    {
        get
        {
            var input = Engine.Current.Input;
            var count = 0;
            for (var i = 0; i < input.Touches.Count; i++)
                count += input.Touches[i].Phase == TouchPhase.Ended ? 0 : 1;
            return count > 0 ? count : input.IsButtonHeld(0) ? 1 : 0;
        }
    }

    /// <summary>The first finger on the screen, or none. It stays until its release has been told, whoever steps first.</summary>
    public Gesture? CurrentTouch =>
        FindFinger(0, out var position) || _pressedFinger != NoFinger ? new Gesture { FingerIndex = 0, Position = position } : null;

    protected internal override void OnEnabled() => Current = this;

    protected internal override void OnDisabled()
    {
        if (ReferenceEquals(Current, this))
            Current = null;
    }

    void IStep.Step(in FrameTime time)
    {
        var isTwo = ReadTwoFingers(time.UnscaledDelta, out var distance, out var center);
        if (isTwo && !_isTwo)
            StartTwo(distance, center);
        else if (isTwo)
            Raise(Listeners.TwoHeld, 0, center, distance);
        else if (_isTwo)
            EndTwo(center);

        StepOneFinger();
    }

    private void StartTwo(float distance, Vector2 center)
    {
        if (IsUiMode || !IsCovered(center))
        {
            _isTwo = true;
            Listeners.TwoStarted?.Invoke(New(0, center, distance));
        }
        else
        {
            _wheelLeft = 0;
        }
    }

    private void EndTwo(Vector2 center)
    {
        _isTwo = false;
        Listeners.TwoReleased?.Invoke(New(0, center, _twoDistance));
    }

    private void StepOneFinger()
    {
        var isDown = FindFinger(0, out var position);
        if (isDown && _pressedFinger == NoFinger)
        {
            if (_isTwo || !HasJustBegun() || (!IsUiMode && IsCovered(position)))
                return;

            _pressedFinger = 0;
            Listeners.PressStarted?.Invoke(New(0, position, 0));
        }
        else if (isDown && !_isTwo)
        {
            Raise(Listeners.Held, 0, position, 0);
        }
        else if (!isDown && _pressedFinger != NoFinger)
        {
            _pressedFinger = NoFinger;
            Listeners.Released?.Invoke(New(0, position, 0));
        }
    }

    private static bool HasJustBegun()
    {
        var input = Engine.Current.Input;
        return input.IsButtonDown(0) || (FindTouch(0) is { } touch && touch.Phase == TouchPhase.Began);
    }

    /// <summary>Where a finger is, or was when the last one left.</summary>
    private static bool FindFinger(int index, out Vector2 position)
    {
        var input = Engine.Current.Input;
        if (FindTouch(index) is { } touch)
        {
            position = touch.Position;
            return true;
        }

        if (index < input.Touches.Count)
        {
            position = input.Touches[index].Position;
            return false;
        }

        // A click may come and go within a slow frame.
        position = input.PointerPosition;
        return index == 0 && (input.IsButtonHeld(0) || input.IsButtonDown(0));
    }

    /// <summary>One of the fingers that are on the screen; those that stay move up when one leaves.</summary>
    private static Touch? FindTouch(int index)
    {
        var touches = Engine.Current.Input.Touches;
        for (var i = 0; i < touches.Count; i++)
        {
            if (touches[i].Phase != TouchPhase.Ended && index-- == 0)
                return touches[i];
        }

        return null;
    }

    private bool ReadTwoFingers(float delta, out float distance, out Vector2 center)
    {
        var input = Engine.Current.Input;
        center = input.PointerPosition;
        if (FindFinger(0, out var first) && FindFinger(1, out var second))
        {
            center = (first + second) / 2;
            distance = _twoDistance = Vector2.Distance(first, second);
            return true;
        }

        if (input.IsButtonHeld(0) && (input.IsKeyHeld(Key.LeftControl) || input.IsKeyHeld(Key.RightControl)))
        {
            distance = _twoDistance = Math.Max(1, FirstTwoFingerDistance / 2 + center.Y);
            return true;
        }

        return TurnWheel(input.Wheel.Y, delta, out distance);
    }

    /// <summary>Spreads the wheel's jumps over some frames.</summary>
    private bool TurnWheel(float turns, float delta, out float distance)
    {
        // Whoever clicks or drags right after zooming need not wait for its end.
        if (HasJustBegun())
            turns = _wheelLeft = 0;

        if (turns != 0 && !_isTwo)
        {
            // The listeners need a distance to start from.
            _wheelLeft = turns * WheelPixels;
            distance = _twoDistance = FirstTwoFingerDistance;
            return true;
        }

        _wheelLeft += turns * WheelPixels;
        if (MathF.Abs(_wheelLeft) < 0.5f)
        {
            _wheelLeft = 0;
            distance = _twoDistance;
            return false;
        }

        var step = _wheelLeft * Math.Min(1, WheelRate * delta);
        _wheelLeft -= step;
        distance = _twoDistance += step;
        return true;
    }

    private void Raise(Action<Gesture>? listener, int finger, Vector2 position, float distance)
    {
        if (listener == null)
            return;

        _held.FingerIndex = finger;
        _held.Position = position;
        _held.TwoFingerDistance = distance;
        listener(_held);
    }

    private static Gesture New(int finger, Vector2 position, float distance) =>
        new() { FingerIndex = finger, Position = position, TwoFingerDistance = distance };
}
