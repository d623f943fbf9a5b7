using System.Collections;

/// <summary>A button that tells clicks, double clicks, long presses and drags apart.</summary>
[LuaVisible]
public sealed class UGoodsButton : Component, IPointerDownHandler, IPointerUpHandler, IPointerEnterHandler,
    IPointerExitHandler, IPointerClickHandler, IBeginDragHandler, IDragHandler, IEndDragHandler, IStep
{
    /// <summary>Game seconds in which further clicks make a double click.</summary>
    private const float ClickWindow = 0.2f;

    /// <summary>Game seconds.</summary>
    private const float longPressDuration = 2;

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

    private int intClickCount;
    private bool isDraging;
    private bool isPressed;
    private bool isLongPress;
    private float startPressTime;
    private PointerEvent? curEventData;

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

        startPressTime = Engine.Current.Clock.Time;
        (isPressed, isLongPress, _isDragCut) = (true, false, false);
        m_onDown?.Invoke();
    }

    public void OnPointerUp(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        m_onUp?.Invoke();
        isPressed = false;
    }

    public void OnPointerEnter(PointerEvent eventData) => m_onEnter?.Invoke();

    public void OnPointerExit(PointerEvent eventData) => m_onExit?.Invoke();

    public void OnPointerClick(PointerEvent eventData)
    {
        if (eventData.Button != 0 || isDraging || _isDragCut || (isLongPress && m_onLongPress != null))
            return;

        if (intClickCount++ == 0)
            StartTask(TryOnClick(eventData));
    }

    public void OnBeginDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        (isDraging, _isDragCut, curEventData) = (true, false, eventData);
        m_onBeginDrag?.Invoke(eventData.Position);
    }

    public void OnDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0 || _isDragCut)
            return;

        curEventData = eventData;
        m_onDrag?.Invoke(eventData.Position);
    }

    public void OnEndDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0 || _isDragCut)
            return;

        (isDraging, curEventData) = (false, eventData);
        m_onEndDrag?.Invoke(eventData.Position);
    }

    /// <summary>Ends a drag when the game loses the focus: its release may never come.</summary>
    public void OnApplicationFocus(bool focus)
    {
        if (focus || !isDraging || curEventData == null)
            return;

        OnEndDrag(curEventData);
        _isDragCut = true;
    }

    void IStep.Step(in FrameTime time)
    {
        if (!isPressed || isDraging || isLongPress || time.Time - startPressTime < longPressDuration)
            return;

        isLongPress = true;
        m_onLongPress?.Invoke();
    }

    protected override void OnAppFocus(bool focused) => OnApplicationFocus(focused);

    protected override void OnDisabled()
    {
        StopAllTasks();
        _isDragCut |= isDraging;
        intClickCount = 0;
        isDraging = isPressed = isLongPress = false;
    }

    private IEnumerator TryOnClick(PointerEvent eventData)
    {
        // The next press changes the event.
        var pressPosition = eventData.PressPosition;
        yield return new WaitSeconds(ClickWindow);

        var count = intClickCount;
        intClickCount = 0;
        if (count >= 2)
        {
            m_onDoubleClick?.Invoke();
            yield break;
        }

        m_onClick?.Invoke();
        m_onClickWithPos?.Invoke(pressPosition);
    }
}
