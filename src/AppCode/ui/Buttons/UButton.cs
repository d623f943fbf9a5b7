/// <summary>A button with events for clicks, long presses and every frame in which it is held.</summary>
[LuaVisible]
public sealed class UButton : Selectable, IPointerClickHandler
{
    /// <summary>Time after which a press counts as long, in game seconds.</summary>
    public float longPressDuration = 0.3f;

    [Saved]
    private bool m_RaycastThrough;

    private float _pressStartTime;
    private bool _isHeld;
    private bool _isLongPress;

    [Saved]
    public ListenerList onDown { get; set; } = new();

    /// <summary>Raised when a long press is released.</summary>
    [Saved]
    public ListenerList onUp { get; set; } = new();

    [Saved]
    public ListenerList onClick { get; set; } = new();

    /// <summary>Raised every frame while the button is held.</summary>
    [Saved]
    public ListenerList onPress { get; set; } = new();

    [Saved]
    public ListenerList onLongPress { get; set; } = new();

    /// <summary>Sets whether the element behind the button receives the press, too.</summary>
    public void SetRaycastThrough(bool value) => m_RaycastThrough = value;

    public override void OnPointerDown(PointerEvent eventData)
    {
        base.OnPointerDown(eventData);
        if (eventData.Button != 0 || !IsInteractable())
            return;

        _pressStartTime = Engine.Current.Clock.Time;
        _isHeld = true;
        _isLongPress = false;
        onDown?.Invoke();
        if (m_RaycastThrough)
            Engine.Current.UI.Events.PassThrough(SceneObject, UIEventKind.PointerDown, eventData);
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
        if (!_isHeld || !IsInteractable())
            return;

        if (!_isLongPress && time.Time - _pressStartTime >= longPressDuration)
        {
            _isLongPress = true;
            onLongPress?.Invoke();
        }

        // The listener may have disabled the button.
        if (_isHeld)
            onPress?.Invoke();
    }

    protected override void OnDisabled()
    {
        _isHeld = false;
        base.OnDisabled();
    }
}
