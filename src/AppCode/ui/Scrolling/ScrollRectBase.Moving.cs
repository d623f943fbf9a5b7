// Moves the content each frame, and limits its position to the view.
public abstract partial class ScrollRectBase
{
    private protected ScrollBounds _bounds;
    private protected Vector2 _lastContentPosition;

    /// <summary>
    /// Whether the content itself has changed. If so, scrollbars and listeners need an update even if its position and size are the same.
    /// </summary>
    private protected bool _hasNewContent;

    private ScrollBounds _lastBounds;

    /// <summary>The scroll position per axis: 0 shows the left or bottom end, 1 the right or top end.</summary>
    public Vector2 normalizedPosition
    {
        get => new(GetNormalizedPosition(0), GetNormalizedPosition(1));
        set
        {
            SetNormalizedPosition(value.X, 0);
            SetNormalizedPosition(value.Y, 1);
        }
    }

    public float horizontalNormalizedPosition
    {
        get => GetNormalizedPosition(0);
        set => SetNormalizedPosition(value, 0);
    }

    public float verticalNormalizedPosition
    {
        get => GetNormalizedPosition(1);
        set => SetNormalizedPosition(value, 1);
    }

    void ILateStep.LateStep(in FrameTime time) => UpdateScrolling(time.UnscaledDeltaTime);

    private protected virtual void UpdateScrolling(float deltaTime)
    {
        if (content == null || deltaTime <= 0)
            return;

        EnsureLayoutHasRebuilt();
        UpdateBounds();
        var offset = CalculateOffset(Vector2.Zero);
        if (!_isDragging)
            offset = Glide(offset, deltaTime);
        else if (inertia)
            velocity = ScrollMotion.MeasureVelocity(velocity, content.AnchoredPosition - _lastContentPosition, deltaTime);

        if (_hasNewContent || !_bounds.IsCloseTo(_lastBounds) || !content.AnchoredPosition.IsCloseTo(_lastContentPosition))
        {
            _hasNewContent = false;
            UpdateScrollbars(offset);
            NotifyValueChanged(normalizedPosition);
            UpdatePrevData();
        }

        UpdateScrollbarVisibility();
    }

    /// <summary>Lets released content glide, or spring back if it is past its end. Returns how far it was past that end.</summary>
    private Vector2 Glide(Vector2 offset, float deltaTime)
    {
        if (offset == Vector2.Zero && velocity == Vector2.Zero)
            return offset;

        var start = content!.AnchoredPosition;
        var speeds = velocity;
        var position = ScrollMotion.Step(
            start, movementType == MovementType.Elastic ? offset : Vector2.Zero, ref speeds, elasticity, inertia ? decelerationRate : 0,
            deltaTime);
        velocity = speeds;
        if (movementType == MovementType.Clamped)
        {
            offset = CalculateOffset(position - start);
            position += offset;
        }

        SetContentAnchoredPosition(position);
        return offset;
    }

    /// <summary>Sets the content's position on the axes that can scroll.</summary>
    protected virtual void SetContentAnchoredPosition(Vector2 position)
    {
        var current = content!.AnchoredPosition;
        if (!horizontal)
            position.X = current.X;
        if (!vertical)
            position.Y = current.Y;
        if (position.IsCloseTo(current))
            return;

        content.AnchoredPosition = position;
        UpdateBounds();
    }

    private protected virtual void UpdateBounds() => MeasureViewAndContent();

    private protected void MeasureViewAndContent() =>
        _bounds = content == null ? default : ScrollBounds.Measure(EffectiveViewport, content);

    /// <summary>Returns the correction that makes the content cover the view again after the given move.</summary>
    private protected virtual Vector2 CalculateOffset(Vector2 move) =>
        movementType == MovementType.Unrestricted ? Vector2.Zero : _bounds.GetCorrection(move, horizontal, vertical);

    /// <param name="value">0 for the left or bottom end, 1 for the opposite one.</param>
    /// <param name="axis">0: horizontal, 1: vertical.</param>
    protected virtual void SetNormalizedPosition(float value, int axis)
    {
        if (content == null)
            return;

        Engine.Current.UI.UpdateLayout(content);
        UpdateBounds();
        var offset = _bounds.GetMoveTo(value, axis);
        if (offset == 0)
            return;

        var (position, speed) = (content.AnchoredPosition, velocity);
        position[axis] += offset;
        speed[axis] = 0;
        content.AnchoredPosition = position;
        velocity = speed;
        UpdateBounds();
    }

    private protected void UpdatePrevData()
    {
        _lastContentPosition = content == null ? Vector2.Zero : content.AnchoredPosition;
        _lastBounds = _bounds;
    }

    private float GetNormalizedPosition(int axis)
    {
        UpdateBounds();
        return _bounds.GetNormalizedPosition(axis);
    }
}
