/// <summary>Forwards drags over an object to horizontal or vertical scroll views, depending on the drag's direction.</summary>
[LuaVisible]
public sealed class Dropdrag : Component, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    public List<UScrollRect> HorUScrolls = [];
    public List<UScrollRect> VerUScrolls = [];
    public List<ScrollView> HorScrolls = [];
    public List<ScrollView> VerScrolls = [];

    /// <summary>Never called; kept for the scripts that set it.</summary>
    public DropdragDragEvent onDrag = new();

    private PointerEvent? _lastEvent;
    private DragStep _nextStep;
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
        (_lastPosition, _lastEvent) = (eventData.Position, eventData);
        if (_nextStep == DragStep.Begin)
            _isVertical = Math.Abs((double)delta.X) + 0.01 <= Math.Abs((double)delta.Y);
        var step = _nextStep;
        if (_nextStep != DragStep.Drag)
            _nextStep++;
        if (step != DragStep.StorePosition)
            Forward(step, eventData);
    }

    public void OnEndDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        if (_nextStep == DragStep.Drag)
            Forward(DragStep.End, eventData);
        _nextStep = DragStep.StorePosition;
    }

    protected override void OnDisabled()
    {
        // Disabled components don't receive the end of a drag, so end it here. Otherwise, the scroll views would remain in the drag.
        if (_lastEvent != null)
            OnEndDrag(_lastEvent);
    }

    private void Forward(DragStep step, PointerEvent eventData)
    {
        foreach (var scroll in _isVertical ? VerUScrolls : HorUScrolls)
            Forward(step, scroll, eventData);
        foreach (var scroll in _isVertical ? VerScrolls : HorScrolls)
            Forward(step, scroll, eventData);
    }

    private static void Forward(DragStep step, Component? scroll, PointerEvent eventData)
    {
        if (scroll == null)
            return;

        if (step == DragStep.Begin)
            ((IBeginDragHandler)scroll).OnBeginDrag(eventData);
        else if (step == DragStep.Drag)
            ((IDragHandler)scroll).OnDrag(eventData);
        else
            ((IEndDragHandler)scroll).OnEndDrag(eventData);
    }

    private enum DragStep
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
