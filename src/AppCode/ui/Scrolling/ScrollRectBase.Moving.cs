// Moves the content each frame, and limits its position to the view.
public abstract partial class ScrollRectBase
{
    /// <summary>Speed below which released content stops, in UI units per second.</summary>
    private const float MinGlideSpeed = 1;

    private protected Bounds2D _viewBounds;
    private protected Bounds2D _contentBounds;
    private protected Vector2 _lastContentPosition;

    /// <summary>
    /// Whether the content itself has changed. If so, scrollbars and listeners need an update even if its position and size are the same.
    /// </summary>
    private protected bool _hasNewContent;

    private Bounds2D _lastViewBounds;
    private Bounds2D _lastContentBounds;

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
            velocity = Vector2.Lerp(velocity, (content.AnchoredPosition - _lastContentPosition) / deltaTime, Math.Min(1, deltaTime * 10));

        if (_hasNewContent || !_viewBounds.IsCloseTo(_lastViewBounds) || !_contentBounds.IsCloseTo(_lastContentBounds)
            || !content.AnchoredPosition.IsCloseTo(_lastContentPosition))
        {
            _hasNewContent = false;
            UpdateScrollbars(offset);
            NotifyValueChanged(normalizedPosition);
            UpdatePrevData();
        }

        UpdateScrollbarVisibility();
    }

    /// <summary>Lets released content glide, or spring back if it is past its end. Returns the remaining offset to that end.</summary>
    private Vector2 Glide(Vector2 offset, float deltaTime)
    {
        if (offset == Vector2.Zero && velocity == Vector2.Zero)
            return offset;

        var start = content!.AnchoredPosition;
        var position = start;
        var speeds = velocity;
        for (var axis = 0; axis < 2; axis++)
        {
            var speed = speeds[axis];
            if (movementType == MovementType.Elastic && offset[axis] != 0)
            {
                position[axis] = SmoothDamp.Step(
                    start[axis], start[axis] + offset[axis], ref speed, elasticity, float.PositiveInfinity, deltaTime);
                speeds[axis] = MathF.Abs(speed) < MinGlideSpeed ? 0 : speed;
                continue;
            }

            speed = inertia ? speed * MathF.Pow(decelerationRate, deltaTime) : 0;
            speeds[axis] = MathF.Abs(speed) < MinGlideSpeed ? 0 : speed;
            position[axis] += speeds[axis] * deltaTime;
        }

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

    private protected virtual void UpdateBounds()
    {
        _viewBounds = Bounds2D.FromRect(EffectiveViewport.Rect);
        UpdateContentBounds();
    }

    /// <summary>Updates the content's bounds, enlarged to at least the size of the view.</summary>
    private protected void UpdateContentBounds()
    {
        if (content == null)
        {
            _contentBounds = default;
            return;
        }

        var (min, max) = Bounds2D.FromUIRect(content, EffectiveViewport);
        var missing = Vector2.Max(_viewBounds.Size - (max - min), Vector2.Zero);
        _contentBounds = new Bounds2D(min - missing * content.Pivot, max + missing * (Vector2.One - content.Pivot));
    }

    /// <summary>Returns the correction that makes the content cover the view again after the given move.</summary>
    private protected virtual Vector2 CalculateOffset(Vector2 move)
    {
        var offset = Vector2.Zero;
        if (movementType == MovementType.Unrestricted)
            return offset;

        var (min, max) = (_contentBounds.Min + move, _contentBounds.Max + move);
        var (viewMin, viewMax) = (_viewBounds.Min, _viewBounds.Max);
        if (horizontal)
            offset.X = viewMin.X < min.X ? viewMin.X - min.X : viewMax.X > max.X ? viewMax.X - max.X : 0;
        if (vertical)
            offset.Y = viewMax.Y > max.Y ? viewMax.Y - max.Y : viewMin.Y < min.Y ? viewMin.Y - min.Y : 0;
        return offset;
    }

    /// <param name="value">0 for the left or bottom end, 1 for the opposite one.</param>
    /// <param name="axis">0: horizontal, 1: vertical.</param>
    protected virtual void SetNormalizedPosition(float value, int axis)
    {
        if (content == null)
            return;

        EnsureLayoutHasRebuilt();
        UpdateBounds();
        var hidden = _contentBounds.Size[axis] - _viewBounds.Size[axis];
        var offset = _viewBounds.Min[axis] - value * hidden - _contentBounds.Min[axis];

        // Scripts that divide by a count of 0 pass NaN or infinity, from which the content would never return.
        if (!float.IsFinite(offset) || MathF.Abs(offset) <= 0.01f)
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
        (_lastViewBounds, _lastContentBounds) = (_viewBounds, _contentBounds);
    }

    private float GetNormalizedPosition(int axis)
    {
        UpdateBounds();
        var hidden = _contentBounds.Size[axis] - _viewBounds.Size[axis];
        var before = _viewBounds.Min[axis] - _contentBounds.Min[axis];
        return IsLongerThanView(axis) ? before / hidden : before > 0 ? 1 : 0;
    }
}
