namespace Platform;

/// <summary>
/// Detects gestures with one or two fingers. The mouse counts as one finger. The wheel, and dragging with Ctrl held, count as two.
/// </summary>
public sealed class TouchGestures : Component, IStep
{
    /// <summary>Pixels by which one notch of the wheel moves the two fingers apart.</summary>
    private const float PixelsPerWheelNotch = 90;

    /// <summary>How fast the remaining wheel movement decays, per second. This makes zooming smooth.</summary>
    private const float WheelDecayRate = 14;

    private const float InitialTwoFingerDistance = 400;

    private readonly Gesture _heldGesture = new();
    private GestureListeners? _suspendedListeners;
    private bool _isPressed;
    private bool _isTwoFingerGesture;
    private float _remainingWheelPixels;
    private (long? First, long? Second) _twoFingers;
    private float _twoFingerDistance;
    private Vector2 _twoFingerCenter;

    /// <summary>The enabled instance, or null.</summary>
    public static TouchGestures? Current { get; private set; }

    public GestureListeners Listeners { get; private set; } = new();

    /// <summary>The listeners of the scene, even in <see cref="IsUIMode"/>.</summary>
    public GestureListeners SceneListeners => _suspendedListeners ?? Listeners;

    /// <summary>A mask of layers for code that picks objects by touch. The gestures themselves ignore it.</summary>
    public int PickableLayers { get; set; } = -1;

    /// <summary>Returns whether the UI receives a press at a position. Such a press is only a gesture in <see cref="IsUIMode"/>.</summary>
    public Func<Vector2, bool> IsOverUI { get; set; } = static position => Engine.Current.UI.Events.IsOverUI(position);

    /// <summary>Whether a part of the UI receives the gestures instead of the scene. Setting this to false restores the scene's listeners.</summary>
    public bool IsUIMode
    {
        get => _suspendedListeners != null;
        set
        {
            if (value == IsUIMode)
                return;

            if (value)
                (_suspendedListeners, Listeners) = (Listeners, new GestureListeners());
            else
                (Listeners, _suspendedListeners) = (_suspendedListeners!, null);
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

    /// <summary>
    /// The first finger on the screen, or null. A lifted finger is returned until <see cref="GestureListeners.PressReleased"/> is called.
    /// </summary>
    public Gesture? CurrentTouch => TryGetFingerPosition(0, out var position) || _isPressed ? CreateGesture(position, 0) : null;

    protected internal override void OnEnabled() => Current = this;

    protected internal override void OnDisabled()
    {
        if (ReferenceEquals(Current, this))
            Current = null;
    }

    void IStep.Step(in FrameTime time)
    {
        var isTwo = TryReadTwoFingers(time.UnscaledDeltaTime, out var distance, out var center);

        // If one of three fingers is lifted, another one takes its place. That changes the distance, but must not zoom.
        var fingers = (FindTouch(0)?.FingerId, FindTouch(1)?.FingerId);
        if (isTwo && _isTwoFingerGesture && fingers != _twoFingers)
            EndTwoFingerGesture();
        _twoFingers = fingers;

        if (isTwo)
            _twoFingerCenter = center;
        if (isTwo && !_isTwoFingerGesture)
            BeginTwoFingerGesture(distance, center);
        else if (isTwo)
            RaiseHeldEvent(Listeners.PinchHeld, center, distance);
        else if (_isTwoFingerGesture)
            EndTwoFingerGesture();

        UpdateOneFingerGesture();
    }

    private void BeginTwoFingerGesture(float distance, Vector2 center)
    {
        // A finger that scrolls a list must not zoom the scene together with another finger beside the list.
        if (IsUIMode || (!IsOverUI(center) && !Engine.Current.UI.Events.HasFingerOnDraggable))
        {
            _isTwoFingerGesture = true;

            // With Ctrl, it has begun like a click.
            Engine.Current.UI.Events.EndDoubleClick();
            Listeners.PinchStarted?.Invoke(CreateGesture(center, distance));
        }
        else
        {
            _remainingWheelPixels = 0;
        }
    }

    private void EndTwoFingerGesture()
    {
        _isTwoFingerGesture = false;
        Listeners.PinchReleased?.Invoke(CreateGesture(_twoFingerCenter, _twoFingerDistance));
    }

    private void UpdateOneFingerGesture()
    {
        var isDown = TryGetFingerPosition(0, out var position);
        if (isDown && !_isPressed)
        {
            if (_isTwoFingerGesture || !HasPressJustStarted() || (!IsUIMode && IsOverUI(position)))
                return;

            _isPressed = true;
            Listeners.PressStarted?.Invoke(CreateGesture(position, 0));
        }
        else if (isDown && !_isTwoFingerGesture)
        {
            RaiseHeldEvent(Listeners.PressHeld, position, 0);
        }
        else if (!isDown && _isPressed)
        {
            _isPressed = false;
            Listeners.PressReleased?.Invoke(CreateGesture(position, 0));
        }
    }

    private static bool HasPressJustStarted()
    {
        var input = Engine.Current.Input;
        return input.WasButtonPressed(0) || (FindTouch(0) is { } touch && touch.Phase == TouchPhase.Began);
    }

    /// <summary>Whether a finger is on the screen. The position is its current or last one.</summary>
    private static bool TryGetFingerPosition(int index, out Vector2 position)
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

        // In a slow frame, a click may already have ended, so a press in this frame is enough.
        position = input.PointerPosition;
        return index == 0 && (input.IsButtonHeld(0) || input.WasButtonPressed(0));
    }

    /// <summary>
    /// Returns one of the fingers on the screen. When a finger is lifted, the indices of those after it decrease by one.
    /// </summary>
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

    private bool TryReadTwoFingers(float deltaTime, out float distance, out Vector2 center)
    {
        var input = Engine.Current.Input;
        center = input.PointerPosition;
        if (TryGetFingerPosition(0, out var first) && TryGetFingerPosition(1, out var second))
        {
            center = (first + second) / 2;
            distance = _twoFingerDistance = Vector2.Distance(first, second);
            return true;
        }

        if (input.IsButtonHeld(0) && (input.IsKeyHeld(Key.LeftControl) || input.IsKeyHeld(Key.RightControl)))
        {
            distance = _twoFingerDistance = Math.Max(1, InitialTwoFingerDistance / 2 + center.Y);
            return true;
        }

        return TryReadWheel(input.ScrollDelta.Y, deltaTime, out distance);
    }

    /// <summary>Distributes the movement of the wheel over several frames.</summary>
    private bool TryReadWheel(float notches, float deltaTime, out float distance)
    {
        // A click or drag right after zooming ends the smooth movement.
        if (HasPressJustStarted())
            notches = _remainingWheelPixels = 0;

        if (notches != 0 && !_isTwoFingerGesture)
        {
            // The first event only gives the listeners a distance to start from.
            _remainingWheelPixels = notches * PixelsPerWheelNotch;
            distance = _twoFingerDistance = InitialTwoFingerDistance;
            return true;
        }

        _remainingWheelPixels += notches * PixelsPerWheelNotch;
        if (MathF.Abs(_remainingWheelPixels) < 0.5f)
        {
            _remainingWheelPixels = 0;
            distance = _twoFingerDistance;
            return false;
        }

        var step = _remainingWheelPixels * Math.Min(1, WheelDecayRate * deltaTime);
        _remainingWheelPixels -= step;
        distance = _twoFingerDistance += step;
        return true;
    }

    private void RaiseHeldEvent(Action<Gesture>? listener, Vector2 position, float twoFingerDistance)
    {
        if (listener == null)
            return;

        _heldGesture.Position = position;
        _heldGesture.FingerDistance = twoFingerDistance;
        listener(_heldGesture);
    }

    private static Gesture CreateGesture(Vector2 position, float twoFingerDistance) =>
        new() { Position = position, FingerDistance = twoFingerDistance };
}
