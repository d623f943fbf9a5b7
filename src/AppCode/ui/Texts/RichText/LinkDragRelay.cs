/// <summary>Forwards drags and the mouse wheel from a link to the scroll view around it, because the link only handles clicks.</summary>
internal sealed class LinkDragRelay : Component, IInitializePotentialDragHandler, IDragHandler, IScrollHandler
{
    private static EventSystem Events => Engine.Current.Ui.Events;

    /// <summary>The link's parent. This component is on a child of the link.</summary>
    private SceneObject Around => Transform.Parent!.Parent!.SceneObject;

    /// <summary>Makes the scroll view the target of a drag that may follow.</summary>
    public void OnInitializePotentialDrag(PointerEvent eventData)
    {
        eventData.DraggedObject = EventSystem.FindHandler(UiEventKind.Drag, Around);
        Events.Send(UiEventKind.InitializePotentialDrag, eventData.DraggedObject, eventData);
    }

    public void OnDrag(PointerEvent eventData)
    {
    }

    public void OnScroll(PointerEvent eventData) =>
        Events.Send(UiEventKind.Scroll, EventSystem.FindHandler(UiEventKind.Scroll, Around), eventData);
}
