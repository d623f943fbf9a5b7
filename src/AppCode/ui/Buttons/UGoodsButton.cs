using System.Collections;

/// <summary>A button that distinguishes clicks, double clicks, long presses and drags.</summary>
[LuaVisible]
public sealed class UGoodsButton : Component, IPointerDownHandler, IPointerUpHandler, IPointerEnterHandler,
    IPointerExitHandler, IPointerClickHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IStep
{
    /// <summary>Maximum time between the two clicks of a double click, in game seconds.</summary>
    private const float DoubleClickTimeout = 0.2f;

    /// <summary>In game seconds.</summary>
    private const float LongPressDuration = 2;

    public ListenerList? m_onDown = new();
    public ListenerList? m_onUp = new();
    public ListenerList? m_onEnter = new();
    public ListenerList? m_onExit = new();
    public ListenerList? m_onClick = new();
    public ListenerList? m_onDoubleClick = new();
    public UGoodsButtonDragEvent? m_onClickWithPos = new();
    public UGoodsButtonDragEvent? m_onBeginDrag = new();
    public UGoodsButtonDragEvent? m_onDrag = new();
    public UGoodsButtonDragEvent? m_onEndDrag = new();
    public ListenerList? m_onLongPress = new();

    private int _clickCount;
    private bool _isDragging;
    private bool _isPressed;
    private bool _isLongPress;
    private float _pressStartTime;
    private PointerEvent? _dragEvent;

    /// <summary>Whether the current drag was ended early. Its remaining events and its click are then ignored.</summary>
    private bool _isDragCanceled;

    public ListenerList? onDown { get => m_onDown; set => m_onDown = value; }

    public ListenerList? onUp { get => m_onUp; set => m_onUp = value; }

    public ListenerList? onEnter { get => m_onEnter; set => m_onEnter = value; }

    public ListenerList? onExit { get => m_onExit; set => m_onExit = value; }

    public ListenerList? onClick { get => m_onClick; set => m_onClick = value; }

    public ListenerList? onDoubleClick { get => m_onDoubleClick; set => m_onDoubleClick = value; }

    /// <summary>Raised by a click, with the position where the press began.</summary>
    public UGoodsButtonDragEvent? onClickPos { get => m_onClickWithPos; set => m_onClickWithPos = value; }

    public UGoodsButtonDragEvent? onBeginDrag { get => m_onBeginDrag; set => m_onBeginDrag = value; }

    public UGoodsButtonDragEvent? onDrag { get => m_onDrag; set => m_onDrag = value; }

    public UGoodsButtonDragEvent? onEndDrag { get => m_onEndDrag; set => m_onEndDrag = value; }

    /// <summary>If null, a long press counts as a click.</summary>
    public ListenerList? onLongPress { get => m_onLongPress; set => m_onLongPress = value; }

    public void OnPointerDown(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        _pressStartTime = Engine.Current.Clock.Time;
        (_isPressed, _isLongPress, _isDragCanceled) = (true, false, false);
        m_onDown?.Invoke();
    }

    public void OnPointerUp(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        m_onUp?.Invoke();
        _isPressed = false;
    }

    public void OnPointerEnter(PointerEvent eventData) => m_onEnter?.Invoke();

    public void OnPointerExit(PointerEvent eventData) => m_onExit?.Invoke();

    public void OnPointerClick(PointerEvent eventData)
    {
        if (eventData.Button != 0 || _isDragging || _isDragCanceled || (_isLongPress && m_onLongPress != null))
            return;

        if (_clickCount++ == 0)
            StartCoroutine(RaiseClickEvents(eventData));
    }

    public void OnBeginDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        (_isDragging, _isDragCanceled, _dragEvent) = (true, false, eventData);
        m_onBeginDrag?.Invoke(eventData.Position);
    }

    public void OnDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0 || _isDragCanceled)
            return;

        _dragEvent = eventData;
        m_onDrag?.Invoke(eventData.Position);
    }

    public void OnEndDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0 || _isDragCanceled)
            return;

        (_isDragging, _dragEvent) = (false, eventData);
        m_onEndDrag?.Invoke(eventData.Position);
    }

    /// <summary>Ends the drag when the game loses the focus, because the release may never be reported.</summary>
    public void OnApplicationFocus(bool focus)
    {
        if (focus || !_isDragging || _dragEvent == null)
            return;

        OnEndDrag(_dragEvent);
        _isDragCanceled = true;
    }

    void IStep.Step(in FrameTime time)
    {
        if (!_isPressed || _isDragging || _isLongPress || time.Time - _pressStartTime < LongPressDuration)
            return;

        _isLongPress = true;
        m_onLongPress?.Invoke();
    }

    protected override void OnAppFocus(bool focused) => OnApplicationFocus(focused);

    protected override void OnDisabled()
    {
        StopAllCoroutines();
        _isDragCanceled |= _isDragging;
        _clickCount = 0;
        _isDragging = _isPressed = false;
    }

    private IEnumerator RaiseClickEvents(PointerEvent eventData)
    {
        // The next press reuses the event object, so read the position now.
        var pressPosition = eventData.PressPosition;
        yield return new WaitForSeconds(DoubleClickTimeout);

        var count = _clickCount;
        _clickCount = 0;
        if (count >= 2)
        {
            m_onDoubleClick?.Invoke();
            yield break;
        }

        m_onClick?.Invoke();
        m_onClickWithPos?.Invoke(pressPosition);
    }
}

/// <summary>Listeners receive the pointer's position in window pixels.</summary>
[LuaVisible]
public sealed class UGoodsButtonDragEvent : ListenerList<Vector2>;
