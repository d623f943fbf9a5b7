/// <summary>Reports to scripts where an element is clicked or dragged. Can also pass the events on to the element behind it.</summary>
[LuaVisible]
public sealed class Dropclick : Component, IPointerClickHandler, IDragHandler, IPointerDownHandler, IPointerUpHandler
{
    public DropclickClickedEvent onClick = new();
    public DropclickDragEvent onDrag = new();
    public bool m_RaycastThrough;
    public ListenerList? m_onDown = new();
    public ListenerList? m_onUp = new();

    public UIRect rectTransform => (UIRect)Transform;

    /// <summary>The camera that renders the element. Defaults to its canvas's camera.</summary>
    public Camera? uiCamera
    {
        get => field != null ? field : UISystem.FindCanvas(Transform) is Canvas canvas ? canvas.Root.WorldCamera : null;
        set;
    }

    public ListenerList? onDown { get => m_onDown; set => m_onDown = value; }

    public ListenerList? onUp { get => m_onUp; set => m_onUp = value; }

    /// <summary>Sets whether the element behind this one receives the events, too.</summary>
    public void SetRaycastThrough(bool through) => m_RaycastThrough = through;

    public void OnPointerClick(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        if (ScreenSpace.TryGetLocalPoint(rectTransform, eventData.Position, uiCamera, out var point))
            onClick.Invoke(point);
        PassEvent(UIEventKind.PointerClick, eventData);
    }

    public void OnDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        if (ScreenSpace.TryGetLocalPoint(rectTransform, eventData.Position, uiCamera, out var point))
            onDrag.Invoke(point);
        PassEvent(UIEventKind.Drag, eventData);
    }

    public void OnPointerDown(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        m_onDown?.Invoke();
        PassEvent(UIEventKind.PointerDown, eventData);
    }

    public void OnPointerUp(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        m_onUp?.Invoke();
        PassEvent(UIEventKind.PointerUp, eventData);
    }

    private void PassEvent(UIEventKind kind, PointerEvent eventData)
    {
        if (m_RaycastThrough)
            Engine.Current.UI.Events.PassThrough(SceneObject, kind, eventData);
    }
}

/// <summary>Listeners receive the clicked point, in the element's local space.</summary>
[LuaVisible]
public sealed class DropclickClickedEvent : ListenerList<Vector2>;

/// <summary>Listeners receive the pointer's position, in the element's local space.</summary>
[LuaVisible]
public sealed class DropclickDragEvent : ListenerList<Vector2>;
