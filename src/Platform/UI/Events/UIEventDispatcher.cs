/*
 * Connects a UIEventKind to the handler interface that a component may implement. Handles tests
 * whether the component has the interface for a kind, and Call casts to that interface and runs
 * its one method. Call doesn't repeat the test, so Handles must have returned true for the same
 * component and kind. The class keeps no state, and both switches must list the same kinds.
 */
namespace Platform;

/// <summary>Maps each kind of event to its handler interface.</summary>
internal static class UIEventDispatcher
{
    /// <summary>
    /// A component can handle several kinds, and each is asked for separately: one with only
    /// IDragHandler gives true for Drag but false for BeginDrag. A null component or an undefined
    /// kind gives false.
    /// </summary>
    public static bool Handles(Component component, UIEventKind kind) => kind switch
    {
        UIEventKind.PointerEnter => component is IPointerEnterHandler,
        UIEventKind.PointerExit => component is IPointerExitHandler,
        UIEventKind.PointerDown => component is IPointerDownHandler,
        UIEventKind.PointerUp => component is IPointerUpHandler,
        UIEventKind.PointerClick => component is IPointerClickHandler,
        UIEventKind.InitializePotentialDrag => component is IInitializePotentialDragHandler,
        UIEventKind.BeginDrag => component is IBeginDragHandler,
        UIEventKind.Drag => component is IDragHandler,
        UIEventKind.EndDrag => component is IEndDragHandler,
        UIEventKind.Scroll => component is IScrollHandler,
        UIEventKind.Select => component is ISelectHandler,
        UIEventKind.Deselect => component is IDeselectHandler,
        UIEventKind.Submit => component is ISubmitHandler,
        UIEventKind.Cancel => component is ICancelHandler,
        UIEventKind.Move => component is IMoveHandler,
        _ => false,
    };

    /// <summary>
    /// The kind also decides the type of eventData: PointerEnter to Scroll need a PointerEvent,
    /// Move needs a MoveEvent. Another type throws an InvalidCastException before the handler runs.
    /// </summary>
    public static void Call(Component component, UIEventKind kind, UIEvent eventData)
    {
        // There is no default case, so a kind that is added only to Handles would be reported as
        // handled but silently not called.
        switch (kind)
        {
            case UIEventKind.PointerEnter:
                ((IPointerEnterHandler)component).OnPointerEnter((PointerEvent)eventData);
                break;
            case UIEventKind.PointerExit:
                ((IPointerExitHandler)component).OnPointerExit((PointerEvent)eventData);
                break;
            case UIEventKind.PointerDown:
                ((IPointerDownHandler)component).OnPointerDown((PointerEvent)eventData);
                break;
            case UIEventKind.PointerUp:
                ((IPointerUpHandler)component).OnPointerUp((PointerEvent)eventData);
                break;
            case UIEventKind.PointerClick:
                ((IPointerClickHandler)component).OnPointerClick((PointerEvent)eventData);
                break;
            case UIEventKind.InitializePotentialDrag:
                ((IInitializePotentialDragHandler)component).OnInitializePotentialDrag((PointerEvent)eventData);
                break;
            case UIEventKind.BeginDrag:
                ((IBeginDragHandler)component).OnBeginDrag((PointerEvent)eventData);
                break;
            case UIEventKind.Drag:
                ((IDragHandler)component).OnDrag((PointerEvent)eventData);
                break;
            case UIEventKind.EndDrag:
                ((IEndDragHandler)component).OnEndDrag((PointerEvent)eventData);
                break;
            case UIEventKind.Scroll:
                ((IScrollHandler)component).OnScroll((PointerEvent)eventData);
                break;
            // From here to Cancel, the handlers take the base type, so a plain UIEvent is enough.
            case UIEventKind.Select:
                ((ISelectHandler)component).OnSelect(eventData);
                break;
            case UIEventKind.Deselect:
                ((IDeselectHandler)component).OnDeselect(eventData);
                break;
            case UIEventKind.Submit:
                ((ISubmitHandler)component).OnSubmit(eventData);
                break;
            case UIEventKind.Cancel:
                ((ICancelHandler)component).OnCancel(eventData);
                break;
            // The cast gives the handler access to Direction, which the base type lacks.
            case UIEventKind.Move:
                ((IMoveHandler)component).OnMove((MoveEvent)eventData);
                break;
        }
    }
}
