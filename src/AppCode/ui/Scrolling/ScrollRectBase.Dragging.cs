// Moves the content with the pointer.
public abstract partial class ScrollRectBase
{
    private protected Vector2 _pointerStartPosition;
    private protected Vector2 _contentStartPosition;
    private protected bool _isDragging;

    /// <summary>Multiplier for how far the content can be dragged past its end.</summary>
    private protected virtual float OverscrollScale => 1;

    /// <summary>Stops content that is still moving when the player touches it.</summary>
    public virtual void OnInitializePotentialDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        // Clamped content keeps its velocity at its end, but doesn't move.
        var canMove = movementType != MovementType.Clamped || CalculateOffset(velocity) != -velocity;
        if (!_isDragging && canMove && velocity.Length() > ScrollView.MaxClickSpeed)
            eventData.CancelClick();
        velocity = Vector2.Zero;
    }

    public virtual void OnBeginDrag(PointerEvent eventData) => TryBeginDrag(eventData);

    public virtual void OnDrag(PointerEvent eventData)
    {
        if (TryGetDraggedPosition(eventData, out _, out var position))
            SetContentAnchoredPosition(position);
    }

    public virtual void OnEndDrag(PointerEvent eventData)
    {
        if (eventData.Button == 0)
            _isDragging = false;
    }

    private protected bool TryBeginDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0 || !IsActive())
            return false;

        UpdateBounds();
        ScreenSpace.TryGetLocalPoint(EffectiveViewport, eventData.Position, eventData.PressCamera, out _pointerStartPosition);
        _contentStartPosition = content!.AnchoredPosition;
        _isDragging = true;
        return true;
    }

    /// <summary>Calculates where a drag moves the content.</summary>
    /// <param name="dragDelta">The pointer's movement since the drag began.</param>
    private protected bool TryGetDraggedPosition(PointerEvent eventData, out Vector2 dragDelta, out Vector2 contentPosition)
    {
        (dragDelta, contentPosition) = (default, default);
        if (eventData.Button != 0 || !IsActive()
            || !ScreenSpace.TryGetLocalPoint(EffectiveViewport, eventData.Position, eventData.PressCamera, out var point))
        {
            return false;
        }

        UpdateBounds();
        dragDelta = point - _pointerStartPosition;
        contentPosition = _contentStartPosition + dragDelta;
        var offset = CalculateOffset(contentPosition - content!.AnchoredPosition);
        contentPosition += offset;
        if (movementType == MovementType.Elastic)
            contentPosition -= _bounds.GetOverscroll(offset) * OverscrollScale;
        return true;
    }
}
