namespace Platform;

/// <summary>Receives all events of its object and calls the listeners that are stored in its template.</summary>
public class AllEventsTrigger : Component, IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler,
    IPointerUpHandler, IPointerClickHandler, IInitializePotentialDragHandler, IBeginDragHandler, IDragHandler,
    IEndDragHandler, IScrollHandler, ISelectHandler, IDeselectHandler, ISubmitHandler, ICancelHandler, IMoveHandler
{
    public List<EventEntry> entries = [];

    public virtual void OnPointerEnter(PointerEvent eventData) => Run(UIEventKind.PointerEnter, eventData);

    public virtual void OnPointerExit(PointerEvent eventData) => Run(UIEventKind.PointerExit, eventData);

    public virtual void OnPointerDown(PointerEvent eventData) => Run(UIEventKind.PointerDown, eventData);

    public virtual void OnPointerUp(PointerEvent eventData) => Run(UIEventKind.PointerUp, eventData);

    public virtual void OnPointerClick(PointerEvent eventData) => Run(UIEventKind.PointerClick, eventData);

    public virtual void OnInitializePotentialDrag(PointerEvent eventData) =>
        Run(UIEventKind.InitializePotentialDrag, eventData);

    public virtual void OnBeginDrag(PointerEvent eventData) => Run(UIEventKind.BeginDrag, eventData);

    public virtual void OnDrag(PointerEvent eventData) => Run(UIEventKind.Drag, eventData);

    public virtual void OnEndDrag(PointerEvent eventData) => Run(UIEventKind.EndDrag, eventData);

    public virtual void OnScroll(PointerEvent eventData) => Run(UIEventKind.Scroll, eventData);

    public virtual void OnSelect(UIEvent eventData) => Run(UIEventKind.Select, eventData);

    public virtual void OnDeselect(UIEvent eventData) => Run(UIEventKind.Deselect, eventData);

    public virtual void OnSubmit(UIEvent eventData) => Run(UIEventKind.Submit, eventData);

    public virtual void OnCancel(UIEvent eventData) => Run(UIEventKind.Cancel, eventData);

    public virtual void OnMove(MoveEvent eventData) => Run(UIEventKind.Move, eventData);

    private void Run(UIEventKind kind, UIEvent eventData)
    {
        for (var i = 0; i < entries.Count; i++)
        {
            if (entries[i].kind == kind)
                ListenerInvoker.Invoke(entries[i].listeners, eventData);
        }
    }
}

public sealed class EventEntry
{
    public UIEventKind kind;
    public List<ListenerEntry> listeners = [];
}
