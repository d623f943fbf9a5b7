/// <summary>Forwards drags over an object to horizontal or vertical scroll views, depending on the drag's direction.</summary>
[LuaVisible]
public sealed class Dropdrag : Component, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    public List<UScrollRect> HorUScrolls = [];
    public List<UScrollRect> VerUScrolls = [];
    public List<ScrollView> HorScrolls = [];
    public List<ScrollView> VerScrolls = [];

    /// <summary>Never raised; kept for the scripts that add listeners.</summary>
    public DropdragDragEvent onDrag = new();

    private PointerEvent? _lastDragEvent;
    private DragPhase _nextDragPhase;
    private Vector2 _lastPosition;
    private bool _isVertical;

    public UIRect rectTransform => (UIRect)Transform;

    public void AddHorUScroll(UScrollRect scroll) => HorUScrolls.Add(scroll);

    public void AddVerUScroll(UScrollRect scroll) => VerUScrolls.Add(scroll);

    public void AddHorScroll(ScrollView scroll) => HorScrolls.Add(scroll);

    public void AddVerScroll(ScrollView scroll) => VerScrolls.Add(scroll);

    /// <summary>Does nothing, because the direction isn't known before the first moves.</summary>
    public void OnBeginDrag(PointerEvent eventData)
    {
    }

    public void OnDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        var delta = eventData.Position - _lastPosition;
        (_lastPosition, _lastDragEvent) = (eventData.Position, eventData);
        if (_nextDragPhase == DragPhase.Begin)
            _isVertical = Math.Abs((double)delta.X) + 0.01 <= Math.Abs((double)delta.Y);
        var phase = _nextDragPhase;
        if (_nextDragPhase != DragPhase.Drag)
            _nextDragPhase++;
        if (phase != DragPhase.StorePosition)
            ForwardDrag(phase, eventData);
    }

    public void OnEndDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        if (_nextDragPhase == DragPhase.Drag)
            ForwardDrag(DragPhase.End, eventData);
        _nextDragPhase = DragPhase.StorePosition;
    }

    protected override void OnDisabled()
    {
        // Disabled components don't receive the end of a drag, so end it here. Otherwise, the scroll views would remain in the drag.
        if (_lastDragEvent != null)
            OnEndDrag(_lastDragEvent);
    }

    private void ForwardDrag(DragPhase phase, PointerEvent eventData)
    {
        foreach (var scroll in _isVertical ? VerUScrolls : HorUScrolls)
            ForwardDrag(phase, scroll, eventData);
        foreach (var scroll in _isVertical ? VerScrolls : HorScrolls)
            ForwardDrag(phase, scroll, eventData);
    }

    private static void ForwardDrag(DragPhase phase, Component? scroll, PointerEvent eventData)
    {
        if (scroll == null)
            return;

        if (phase == DragPhase.Begin)
            ((IBeginDragHandler)scroll).OnBeginDrag(eventData);
        else if (phase == DragPhase.Drag)
            ((IDragHandler)scroll).OnDrag(eventData);
        else
            ((IEndDragHandler)scroll).OnEndDrag(eventData);
    }

    private enum DragPhase
    {
        StorePosition,
        Begin,
        Drag,
        End,
    }
}

/// <summary>Listeners receive the pointer's position.</summary>
[LuaVisible]
public sealed class DropdragDragEvent : ListenerList<Vector2>;
