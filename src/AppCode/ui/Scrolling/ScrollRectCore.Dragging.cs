// Moves the content with the pointer.
public abstract partial class ScrollRectCore
{
    /// <summary>Resistance of content that is dragged past its end.</summary>
    private const float Stiffness = 0.55f;

    private protected Vector2 _pointerStart;
    private protected Vector2 _contentStart;
    private protected bool _isDragging;

    /// <summary>Multiplier for how far the content can be dragged past its end.</summary>
    private protected virtual float RubberFactor => 1;

    /// <summary>Stops content that is still moving when the player touches it.</summary>
    public virtual void OnInitializePotentialDrag(PointerEvent eventData)
    {
        if (eventData.Button == 0)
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
        ScreenSpace.TryGetLocalPoint(View, eventData.Position, eventData.PressCamera, out _pointerStart);
        _contentStart = content!.AnchoredPosition;
        _isDragging = true;
        return true;
    }

    /// <summary>Calculates where a drag moves the content.</summary>
    /// <param name="delta">The pointer's movement since the drag began.</param>
    private protected bool TryGetDraggedPosition(PointerEvent eventData, out Vector2 delta, out Vector2 position)
    {
        (delta, position) = (default, default);
        if (eventData.Button != 0 || !IsActive()
            || !ScreenSpace.TryGetLocalPoint(View, eventData.Position, eventData.PressCamera, out var point))
        {
            return false;
        }

        UpdateBounds();
        delta = point - _pointerStart;
        position = _contentStart + delta;
        var offset = CalculateOffset(position - content!.AnchoredPosition);
        position += offset;
        if (movementType == MovementType.Elastic)
        {
            var size = _viewBox.Size;
            position -= new Vector2(RubberDelta(offset.X, size.X), RubberDelta(offset.Y, size.Y)) * RubberFactor;
        }

        return true;
    }

    /// <summary>
    /// Returns how far content moves past its end when it is dragged by the given distance. The resistance increases with the distance.
    /// </summary>
    private static float RubberDelta(float pull, float viewSize) =>
        viewSize <= 0 ? 0 : (1 - 1 / (MathF.Abs(pull) * Stiffness / viewSize + 1)) * viewSize * MathF.Sign(pull);
}
