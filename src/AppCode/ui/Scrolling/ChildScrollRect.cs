/// <summary>A scroll view inside another one. Drags perpendicular to its own direction move the outer scroll view instead.</summary>
public sealed class ChildScrollRect : ScrollView
{
    /// <summary>A drag only moves the outer view if its first move is longer than this, in pixels.</summary>
    private const float ParentDragThreshold = 0.6f;

    public ScrollView? m_Parent;
    public DragDirection m_DragDir;

    private bool _isDraggingParent;

    public override void OnBeginDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        _isDraggingParent = m_Parent != null && IsDragForParent(eventData.Delta);
        if (!_isDraggingParent)
        {
            base.OnBeginDrag(eventData);
            return;
        }

        // The outer view receives all later events directly, even if this view is hidden in the meantime.
        if (eventData.DraggedObject == SceneObject)
            eventData.DraggedObject = m_Parent!.SceneObject;
        ForwardToParent(UIEventKind.BeginDrag, eventData);
    }

    public override void OnDrag(PointerEvent eventData)
    {
        if (_isDraggingParent && m_Parent != null)
            ForwardToParent(UIEventKind.Drag, eventData);
        else
            base.OnDrag(eventData);
    }

    public override void OnEndDrag(PointerEvent eventData)
    {
        if (_isDraggingParent && m_Parent != null)
            ForwardToParent(UIEventKind.EndDrag, eventData);
        else
            base.OnEndDrag(eventData);
        if (eventData.Button == 0)
            _isDraggingParent = false;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _isDraggingParent = false;
    }

    /// <summary>
    /// Sends an event to all components of the outer view's object, because a component that turns pages also needs the drag.
    /// </summary>
    private void ForwardToParent(UIEventKind kind, PointerEvent eventData) =>
        Engine.Current.UI.Events.Send(kind, m_Parent!.SceneObject, eventData);

    private bool IsDragForParent(Vector2 delta)
    {
        if (m_DragDir == DragDirection.All || delta.LengthSquared() <= ParentDragThreshold * ParentDragThreshold)
            return false;

        var isHorizontal = MathF.Abs(delta.X) > MathF.Abs(delta.Y);
        return isHorizontal == (m_DragDir == DragDirection.Vertical);
    }
}

/// <summary>Direction of the drags that an inner scroll view handles itself. The outer view gets all others.</summary>
public enum DragDirection
{
    Horizontal,
    Vertical,
    All,
}
