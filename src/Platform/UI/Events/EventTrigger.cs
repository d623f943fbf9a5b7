namespace Platform;

/// <summary>Receives all events of its object and calls the listeners that are stored in its template.</summary>
public class EventTrigger : Component, IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler,
    IPointerUpHandler, IPointerClickHandler, IInitializePotentialDragHandler, IBeginDragHandler, IDragHandler,
    IEndDragHandler, IScrollHandler, ISelectHandler, IDeselectHandler, ISubmitHandler, ICancelHandler, IMoveHandler
{
    public List<EventEntry> entries = [];

    public virtual void OnPointerEnter(PointerEvent eventData) => InvokeListeners(UIEventKind.PointerEnter, eventData);

    public virtual void OnPointerExit(PointerEvent eventData) => InvokeListeners(UIEventKind.PointerExit, eventData);

    public virtual void OnPointerDown(PointerEvent eventData) => InvokeListeners(UIEventKind.PointerDown, eventData);

    public virtual void OnPointerUp(PointerEvent eventData) => InvokeListeners(UIEventKind.PointerUp, eventData);

    public virtual void OnPointerClick(PointerEvent eventData) => InvokeListeners(UIEventKind.PointerClick, eventData);

    public virtual void OnInitializePotentialDrag(PointerEvent eventData) =>
        InvokeListeners(UIEventKind.InitializePotentialDrag, eventData);

    public virtual void OnBeginDrag(PointerEvent eventData) => InvokeListeners(UIEventKind.BeginDrag, eventData);

    public virtual void OnDrag(PointerEvent eventData) => InvokeListeners(UIEventKind.Drag, eventData);

    public virtual void OnEndDrag(PointerEvent eventData) => InvokeListeners(UIEventKind.EndDrag, eventData);

    public virtual void OnScroll(PointerEvent eventData) => InvokeListeners(UIEventKind.Scroll, eventData);

    public virtual void OnSelect(UIEvent eventData) => InvokeListeners(UIEventKind.Select, eventData);

    public virtual void OnDeselect(UIEvent eventData) => InvokeListeners(UIEventKind.Deselect, eventData);

    public virtual void OnSubmit(UIEvent eventData) => InvokeListeners(UIEventKind.Submit, eventData);

    public virtual void OnCancel(UIEvent eventData) => InvokeListeners(UIEventKind.Cancel, eventData);

    public virtual void OnMove(MoveEvent eventData) => InvokeListeners(UIEventKind.Move, eventData);

    private void InvokeListeners(UIEventKind kind, UIEvent eventData)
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
