public abstract partial class ScrollRectCore
{
    /// <summary>How stiff the content is when it is pulled past its end.</summary>
    private const float Stiffness = 0.55f;

    private protected Vector2 _pointerStart;
    private protected Vector2 _contentStart;
    private protected bool _isDragging;

    /// <summary>How far the content follows past its end, as a multiple of the usual way.</summary>
    private protected virtual float RubberFactor => 1;

    /// <summary>A touch stops a glide.</summary>
    public virtual void OnInitializePotentialDrag(PointerEvent eventData)
    {
        if (eventData.Button == 0)
            velocity = Vector2.Zero;
    }

    public virtual void OnBeginDrag(PointerEvent eventData) => TryBeginDrag(eventData);

    public virtual void OnDrag(PointerEvent eventData)
    {
        if (TryGetDragged(eventData, out _, out var position))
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
        ScreenSpace.TryGetLocalPoint(View, eventData.Position, eventData.PressCamera, out _pointerStart);
        _contentStart = content!.AnchoredPosition;
        _isDragging = true;
        return true;
    }

    /// <summary>Where a drag wants the content.</summary>
    /// <param name="way">The pointer's way since the drag began.</param>
    private protected bool TryGetDragged(PointerEvent eventData, out Vector2 way, out Vector2 position)
    {
        (way, position) = (default, default);
        if (eventData.Button != 0 || !IsActive()
            || !ScreenSpace.TryGetLocalPoint(View, eventData.Position, eventData.PressCamera, out var point))
        {
            return false;
        }

        UpdateBounds();
        way = point - _pointerStart;
        position = _contentStart + way;
        var offset = CalculateOffset(position - content!.AnchoredPosition);
        position += offset;
        if (movementType == MovementType.Elastic)
        {
            var size = _viewBox.Size;
            position -= new Vector2(RubberDelta(offset.X, size.X), RubberDelta(offset.Y, size.Y)) * RubberFactor;
        }

        return true;
    }

    /// <summary>The further content is pulled out, the less it follows.</summary>
    private static float RubberDelta(float pull, float viewSize) =>
        viewSize <= 0 ? 0 : (1 - 1 / (MathF.Abs(pull) * Stiffness / viewSize + 1)) * viewSize * MathF.Sign(pull);
}
