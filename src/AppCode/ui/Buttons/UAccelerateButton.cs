/// <summary>A button that repeats its press while it is held, faster and faster.</summary>
[LuaVisible]
public sealed class UAccelerateButton : Selectable
{
    /// <summary>The repeats of the press so far.</summary>
    public int pressCount;

    /// <summary>Game seconds until the repeats begin.</summary>
    public float longPressDuration = 0.3f;

    /// <summary>Game seconds between the first repeats.</summary>
    public float maxPressDuration = 0.3f;

    /// <summary>Game seconds between the fastest repeats.</summary>
    public float minPressDuration = 0.05f;

    /// <summary>Roughly the seconds until the repeats are fastest.</summary>
    public float accelerateDuration = 3;

    private bool _isHeld;
    private bool _isLongPress;
    private bool _isMaxSpeed;
    private float _startPressTime;
    private float _lastPressTime;
    private float _currentPressDuration;
    private float _acceleration;

    /// <summary>The release of a short press.</summary>
    [Saved]
    public ListenerList onClick { get; set; } = new();

    /// <summary>Each repeat.</summary>
    [Saved]
    public ListenerList onPress { get; set; } = new();

    /// <summary>The release of a long press.</summary>
    [Saved]
    public ListenerList onUp { get; set; } = new();

    public override void OnPointerDown(PointerEvent eventData)
    {
        base.OnPointerDown(eventData);
        if (eventData.Button != 0 || !IsInteractable())
            return;

        _startPressTime = _lastPressTime = Engine.Current.Clock.Time;
        (_isHeld, _isLongPress) = (true, false);
        _currentPressDuration = maxPressDuration;
    }

    public override void OnPointerUp(PointerEvent eventData)
    {
        base.OnPointerUp(eventData);
        if (eventData.Button != 0 || !_isHeld)
            return;

        _isHeld = false;
        if (_isLongPress)
        {
            onUp?.Invoke();
            pressCount = 0;
        }
        else
        {
            onClick?.Invoke();
        }
    }

    protected override void StepControl(in FrameTime time)
    {
        if (!_isHeld)
            return;

        if (_isLongPress)
        {
            Repeat(time.Time);
        }
        else if (time.Time - _startPressTime >= longPressDuration)
        {
            (_isLongPress, _isMaxSpeed) = (true, false);
            _acceleration = (minPressDuration - maxPressDuration) / accelerateDuration;
        }
    }

    protected override void OnDisabled()
    {
        _isHeld = _isLongPress = false;
        pressCount = 0;
        base.OnDisabled();
    }

    private void Repeat(float now)
    {
        if (now - _lastPressTime < _currentPressDuration)
            return;

        onPress?.Invoke();
        // The repeat may have closed the button's screen.
        if (!_isHeld)
            return;

        pressCount++;
        _lastPressTime = now;
        if (!_isMaxSpeed)
            _currentPressDuration += _currentPressDuration * _acceleration;
        if (_currentPressDuration <= minPressDuration)
            _isMaxSpeed = true;
    }
}
