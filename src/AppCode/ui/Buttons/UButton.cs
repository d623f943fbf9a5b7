/// <summary>A button with clicks, long presses and a call for each frame of a press.</summary>
[LuaVisible]
public sealed class UButton : Selectable, IPointerClickHandler
{
    /// <summary>Game seconds.</summary>
    public float longPressDuration = 0.3f;

    [Saved]
    private bool m_RaycastThrough;

    private float _startPressTime;
    private bool _isHeld;
    private bool _isLongPress;

    [Saved]
    public ListenerList onDown { get; set; } = new();

    /// <summary>The release of a long press.</summary>
    [Saved]
    public ListenerList onUp { get; set; } = new();

    [Saved]
    public ListenerList onClick { get; set; } = new();

    /// <summary>Each frame of a press.</summary>
    [Saved]
    public ListenerList onPress { get; set; } = new();

    [Saved]
    public ListenerList onLongPress { get; set; } = new();

    /// <summary>Whether a press also reaches what lies below.</summary>
    public void SetRaycastThrough(bool value) => m_RaycastThrough = value;

    public override void OnPointerDown(PointerEvent eventData)
    {
        base.OnPointerDown(eventData);
        if (eventData.Button != 0 || !IsInteractable())
            return;

        _startPressTime = Engine.Current.Clock.Time;
        _isHeld = true;
        _isLongPress = false;
        onDown?.Invoke();
        if (m_RaycastThrough)
            Engine.Current.Ui.Events.PassBelow(SceneObject, UiEventKind.PointerDown, eventData);
    }

    public override void OnPointerUp(PointerEvent eventData)
    {
        base.OnPointerUp(eventData);
        if (eventData.Button != 0 || !_isHeld)
            return;

        _isHeld = false;
        if (_isLongPress)
            onUp?.Invoke();
    }

    public void OnPointerClick(PointerEvent eventData)
    {
        if (eventData.Button == 0 && !_isLongPress && IsInteractable())
            onClick?.Invoke();
    }

    protected override void StepControl(in FrameTime time)
    {
        if (!_isHeld)
            return;

        if (!_isLongPress && time.Time - _startPressTime >= longPressDuration)
        {
            _isLongPress = true;
            onLongPress?.Invoke();
        }

        // The long press may have closed the button's screen.
        if (_isHeld)
            onPress?.Invoke();
    }

    protected override void OnDisabled()
    {
        _isHeld = _isLongPress = false;
        base.OnDisabled();
    }
}
