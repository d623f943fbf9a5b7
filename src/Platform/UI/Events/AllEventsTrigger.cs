namespace Platform;

/// <summary>Receives all events of its object and calls the listeners that are stored in its template.</summary>
public class AllEventsTrigger : Component, IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler,
    IPointerUpHandler, IPointerClickHandler, IInitializePotentialDragHandler, IBeginDragHandler, IDragHandler,
    IEndDragHandler, IScrollHandler, ISelectHandler, IDeselectHandler, ISubmitHandler, ICancelHandler, IMoveHandler
{
    public List<EventEntry> entries = [];

    public virtual void OnPointerEnter(PointerEvent eventData) => Run(UiEventKind.PointerEnter, eventData);

    public virtual void OnPointerExit(PointerEvent eventData) => Run(UiEventKind.PointerExit, eventData);

    public virtual void OnPointerDown(PointerEvent eventData) => Run(UiEventKind.PointerDown, eventData);

    public virtual void OnPointerUp(PointerEvent eventData) => Run(UiEventKind.PointerUp, eventData);

    public virtual void OnPointerClick(PointerEvent eventData) => Run(UiEventKind.PointerClick, eventData);

    public virtual void OnInitializePotentialDrag(PointerEvent eventData) =>
        Run(UiEventKind.InitializePotentialDrag, eventData);

    public virtual void OnBeginDrag(PointerEvent eventData) => Run(UiEventKind.BeginDrag, eventData);

    public virtual void OnDrag(PointerEvent eventData) => Run(UiEventKind.Drag, eventData);

    public virtual void OnEndDrag(PointerEvent eventData) => Run(UiEventKind.EndDrag, eventData);

    public virtual void OnScroll(PointerEvent eventData) => Run(UiEventKind.Scroll, eventData);

    public virtual void OnSelect(UiEvent eventData) => Run(UiEventKind.Select, eventData);

    public virtual void OnDeselect(UiEvent eventData) => Run(UiEventKind.Deselect, eventData);

    public virtual void OnSubmit(UiEvent eventData) => Run(UiEventKind.Submit, eventData);

    public virtual void OnCancel(UiEvent eventData) => Run(UiEventKind.Cancel, eventData);

    public virtual void OnMove(MoveEvent eventData) => Run(UiEventKind.Move, eventData);

    private void Run(UiEventKind kind, UiEvent eventData)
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
    public UiEventKind kind;
    public List<ListenerEntry> listeners = [];
}
