/// <summary>A button that repeats its press event while it is held, at an increasing rate.</summary>
[LuaVisible]
public sealed class UAccelerateButton : Selectable
{
    /// <summary>Number of repeats since the button was pressed.</summary>
    public int pressCount;

    /// <summary>Time after which a press counts as long and starts to repeat, in game seconds.</summary>
    public float longPressDuration = 0.3f;

    /// <summary>Initial interval between repeats, in game seconds.</summary>
    public float maxPressDuration = 0.3f;

    /// <summary>Shortest interval between repeats, in game seconds.</summary>
    public float minPressDuration = 0.05f;

    /// <summary>Approximate time until the interval is at its shortest, in seconds.</summary>
    public float accelerateDuration = 3;

    private bool _isHeld;
    private bool _isLongPress;
    private bool _isAtMaxSpeed;
    private float _pressStartTime;
    private float _lastRepeatTime;
    private float _repeatInterval;

    /// <summary>Relative change of the interval with each repeat. Negative, because the repeats accelerate.</summary>
    private float _intervalChangeRate;

    /// <summary>Raised when a short press is released.</summary>
    [Saved]
    public ListenerList onClick { get; set; } = new();

    /// <summary>Raised at each repeat while the button is held.</summary>
    [Saved]
    public ListenerList onPress { get; set; } = new();

    /// <summary>Raised when a long press is released.</summary>
    [Saved]
    public ListenerList onUp { get; set; } = new();

    public override void OnPointerDown(PointerEvent eventData)
    {
        base.OnPointerDown(eventData);
        if (eventData.Button != 0 || !IsInteractable())
            return;

        _pressStartTime = _lastRepeatTime = Engine.Current.Clock.Time;
        (_isHeld, _isLongPress) = (true, false);
        _repeatInterval = maxPressDuration;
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
        else if (IsInteractable())
        {
            onClick?.Invoke();
        }
    }

    protected override void StepControl(in FrameTime time)
    {
        if (!_isHeld || !IsInteractable())
            return;

        if (_isLongPress)
        {
            RepeatIfDue(time.Time);
        }
        else if (time.Time - _pressStartTime >= longPressDuration)
        {
            (_isLongPress, _isAtMaxSpeed) = (true, false);
            _intervalChangeRate = (minPressDuration - maxPressDuration) / accelerateDuration;
        }
    }

    protected override void OnDisabled()
    {
        _isHeld = _isLongPress = false;
        pressCount = 0;
        base.OnDisabled();
    }

    private void RepeatIfDue(float now)
    {
        if (now - _lastRepeatTime < _repeatInterval)
            return;

        onPress?.Invoke();
        // The listener may have disabled the button.
        if (!_isHeld)
            return;

        pressCount++;
        _lastRepeatTime = now;
        if (!_isAtMaxSpeed)
            _repeatInterval += _repeatInterval * _intervalChangeRate;
        if (_repeatInterval <= minPressDuration)
            _isAtMaxSpeed = true;
    }
}
