/// <summary>Lets a list be dragged and wheeled from a link in it: the link itself only wants clicks.</summary>
internal sealed class LinkDragRelay : Component, IInitializePotentialDragHandler, IDragHandler, IScrollHandler
{
    private static EventSystem Events => Engine.Current.Ui.Events;

    /// <summary>What is around the link, whose parts carry the relay.</summary>
    private SceneObject Around => Transform.Parent!.Parent!.SceneObject;

    /// <summary>The whole drag that may follow goes to the list.</summary>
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
