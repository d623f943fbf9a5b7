/*
 * Connects a UiEventKind to a handler interface, first as a question and then as a call. Handles
 * answers whether a component implements the interface for the kind; Call picks the same interface
 * again and runs its method. The caller has to ask first, because Call casts the component without
 * a test. Nothing is stored between the two, so the answer holds for any later call with the same
 * pair.
 */
namespace Platform;

/// <summary>Maps each kind of event to its handler interface.</summary>
internal static class UiEventDispatcher
{
    /// <summary>
    /// The answer depends only on the component's type, not on whether it is enabled or would use
    /// the event. Values outside the enum reach the last arm and give false.
    /// </summary>
    public static bool Handles(Component component, UiEventKind kind) => kind switch
    {
        UiEventKind.PointerEnter => component is IPointerEnterHandler,
        UiEventKind.PointerExit => component is IPointerExitHandler,
        UiEventKind.PointerDown => component is IPointerDownHandler,
        UiEventKind.PointerUp => component is IPointerUpHandler,
        UiEventKind.PointerClick => component is IPointerClickHandler,
        UiEventKind.InitializePotentialDrag => component is IInitializePotentialDragHandler,
        UiEventKind.BeginDrag => component is IBeginDragHandler,
        UiEventKind.Drag => component is IDragHandler,
        UiEventKind.EndDrag => component is IEndDragHandler,
        UiEventKind.Scroll => component is IScrollHandler,
        UiEventKind.Select => component is ISelectHandler,
        UiEventKind.Deselect => component is IDeselectHandler,
        UiEventKind.Submit => component is ISubmitHandler,
        UiEventKind.Cancel => component is ICancelHandler,
        UiEventKind.Move => component is IMoveHandler,
        _ => false,
    };

    /// <summary>
    /// Runs exactly one handler method for a defined kind. A component without the matching
    /// interface causes an InvalidCastException, and exceptions from the handler reach the caller,
    /// as nothing is caught here.
    /// </summary>
    public static void Call(Component component, UiEventKind kind, UiEvent eventData)
    {
        // An undefined kind matches no case and does nothing, in line with the false from Handles.
        // A new kind needs an arm in both switches; with only the one here, Handles would still
        // deny it.
        switch (kind)
        {
            case UiEventKind.PointerEnter:
                ((IPointerEnterHandler)component).OnPointerEnter((PointerEvent)eventData);
                break;
            case UiEventKind.PointerExit:
                ((IPointerExitHandler)component).OnPointerExit((PointerEvent)eventData);
                break;
            case UiEventKind.PointerDown:
                ((IPointerDownHandler)component).OnPointerDown((PointerEvent)eventData);
                break;
            case UiEventKind.PointerUp:
                ((IPointerUpHandler)component).OnPointerUp((PointerEvent)eventData);
                break;
            case UiEventKind.PointerClick:
                ((IPointerClickHandler)component).OnPointerClick((PointerEvent)eventData);
                break;
            case UiEventKind.InitializePotentialDrag:
                ((IInitializePotentialDragHandler)component).OnInitializePotentialDrag((PointerEvent)eventData);
                break;
            case UiEventKind.BeginDrag:
                ((IBeginDragHandler)component).OnBeginDrag((PointerEvent)eventData);
                break;
            case UiEventKind.Drag:
                ((IDragHandler)component).OnDrag((PointerEvent)eventData);
                break;
            case UiEventKind.EndDrag:
                ((IEndDragHandler)component).OnEndDrag((PointerEvent)eventData);
                break;
            case UiEventKind.Scroll:
                ((IScrollHandler)component).OnScroll((PointerEvent)eventData);
                break;
            // Select, Deselect, Submit and Cancel pass eventData on without a cast.
            case UiEventKind.Select:
                ((ISelectHandler)component).OnSelect(eventData);
                break;
            case UiEventKind.Deselect:
                ((IDeselectHandler)component).OnDeselect(eventData);
                break;
            case UiEventKind.Submit:
                ((ISubmitHandler)component).OnSubmit(eventData);
                break;
            case UiEventKind.Cancel:
                ((ICancelHandler)component).OnCancel(eventData);
                break;
            case UiEventKind.Move:
                ((IMoveHandler)component).OnMove((MoveEvent)eventData);
                break;
        }
    }
}
