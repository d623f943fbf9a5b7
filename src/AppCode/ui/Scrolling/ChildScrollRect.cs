/// <summary>A scroll view in another one, which gets the drags across this one's direction.</summary>
public sealed class ChildScrollRect : ScrollView
{
    /// <summary>Pixels that a drag has to move at once to have a direction.</summary>
    private const float DeadZone = 0.6f;

    public ScrollView? m_Parent;
    public DragDirection m_DragDir;

    private bool _dragsParent;

    public override void OnBeginDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        _dragsParent = m_Parent != null && IsAcross(eventData.Delta);
        if (!_dragsParent)
        {
            base.OnBeginDrag(eventData);
            return;
        }

        // The parent gets the rest by itself, even when this view is hidden meanwhile.
        if (eventData.DraggedObject == SceneObject)
            eventData.DraggedObject = m_Parent!.SceneObject;
        HandOver(UiEventKind.BeginDrag, eventData);
    }

    public override void OnDrag(PointerEvent eventData)
    {
        if (_dragsParent && m_Parent != null)
            HandOver(UiEventKind.Drag, eventData);
        else
            base.OnDrag(eventData);
    }

    public override void OnEndDrag(PointerEvent eventData)
    {
        if (_dragsParent && m_Parent != null)
            HandOver(UiEventKind.EndDrag, eventData);
        else
            base.OnEndDrag(eventData);
        if (eventData.Button == 0)
            _dragsParent = false;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _dragsParent = false;
    }

    /// <summary>Goes to the whole object: what turns the outer view's pages has to hear of the drag too.</summary>
    private void HandOver(UiEventKind kind, PointerEvent eventData) =>
        Engine.Current.Ui.Events.Send(kind, m_Parent!.SceneObject, eventData);

    private bool IsAcross(Vector2 way)
    {
        if (m_DragDir == DragDirection.All || way.LengthSquared() <= DeadZone * DeadZone)
            return false;

        var isHorizontal = MathF.Abs(way.X) > MathF.Abs(way.Y);
        return isHorizontal == (m_DragDir == DragDirection.Vertical);
    }
}
