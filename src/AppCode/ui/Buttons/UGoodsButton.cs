using System.Collections;

/// <summary>A button that tells clicks, double clicks, long presses and drags apart.</summary>
[LuaVisible]
public sealed class UGoodsButton : Component, IPointerDownHandler, IPointerUpHandler, IPointerEnterHandler,
    IPointerExitHandler, IPointerClickHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IStep
{
    /// <summary>Game seconds in which further clicks make a double click.</summary>
    private const float ClickWindow = 0.2f;

    /// <summary>Game seconds.</summary>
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

    /// <summary>Whether the drag under way has been ended already; the rest of it, and its click, do not count.</summary>
    private bool _isDragCut;

    public ListenerList? onDown { get => m_onDown; set => m_onDown = value; }

    public ListenerList? onUp { get => m_onUp; set => m_onUp = value; }

    public ListenerList? onEnter { get => m_onEnter; set => m_onEnter = value; }

    public ListenerList? onExit { get => m_onExit; set => m_onExit = value; }

    public ListenerList? onClick { get => m_onClick; set => m_onClick = value; }

    public ListenerList? onDoubleClick { get => m_onDoubleClick; set => m_onDoubleClick = value; }

    /// <summary>A click, with the place where the pointer went down.</summary>
    public UGoodsButtonDragEvent? onClickPos { get => m_onClickWithPos; set => m_onClickWithPos = value; }

    public UGoodsButtonDragEvent? onBeginDrag { get => m_onBeginDrag; set => m_onBeginDrag = value; }

    public UGoodsButtonDragEvent? onDrag { get => m_onDrag; set => m_onDrag = value; }

    public UGoodsButtonDragEvent? onEndDrag { get => m_onEndDrag; set => m_onEndDrag = value; }

    /// <summary>Without a list, a long press counts as a click.</summary>
    public ListenerList? onLongPress { get => m_onLongPress; set => m_onLongPress = value; }

    public void OnPointerDown(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        _pressStartTime = Engine.Current.Clock.Time;
        (_isPressed, _isLongPress, _isDragCut) = (true, false, false);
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
        if (eventData.Button != 0 || _isDragging || _isDragCut || (_isLongPress && m_onLongPress != null))
            return;

        if (_clickCount++ == 0)
            StartTask(TellClicks(eventData));
    }

    public void OnBeginDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        (_isDragging, _isDragCut, _dragEvent) = (true, false, eventData);
        m_onBeginDrag?.Invoke(eventData.Position);
    }

    public void OnDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0 || _isDragCut)
            return;

        _dragEvent = eventData;
        m_onDrag?.Invoke(eventData.Position);
    }

    public void OnEndDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0 || _isDragCut)
            return;

        (_isDragging, _dragEvent) = (false, eventData);
        m_onEndDrag?.Invoke(eventData.Position);
    }

    /// <summary>Ends a drag when the game loses the focus: its release may never come.</summary>
    public void OnApplicationFocus(bool focus)
    {
        if (focus || !_isDragging || _dragEvent == null)
            return;

        OnEndDrag(_dragEvent);
        _isDragCut = true;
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
        StopAllTasks();
        _isDragCut |= _isDragging;
        _clickCount = 0;
        _isDragging = _isPressed = _isLongPress = false;
    }

    private IEnumerator TellClicks(PointerEvent eventData)
    {
        // The next press changes the event.
        var pressPosition = eventData.PressPosition;
        yield return new WaitSeconds(ClickWindow);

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
