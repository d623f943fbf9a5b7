// Moves the content each frame, and limits its position to the view.
public abstract partial class ScrollRectCore
{
    /// <summary>Speed below which released content stops, in UI units per second.</summary>
    private const float MinSpeed = 1;

    private protected ScrollBox _viewBox;
    private protected ScrollBox _contentBox;
    private protected Vector2 _lastPosition;

    /// <summary>
    /// Whether the content itself has changed. If so, scrollbars and listeners need an update even if its position and size are the same.
    /// </summary>
    private protected bool _hasNewContent;

    private ScrollBox _lastView;
    private ScrollBox _lastContent;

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

    void ILateStep.LateStep(in FrameTime time) => Move(time.UnscaledDelta);

    private protected virtual void Move(float delta)
    {
        if (content == null || delta <= 0)
            return;

        EnsureLayoutHasRebuilt();
        UpdateBounds();
        var offset = CalculateOffset(Vector2.Zero);
        if (!_isDragging)
            offset = Glide(offset, delta);
        else if (inertia)
            velocity = Vector2.Lerp(velocity, (content.AnchoredPosition - _lastPosition) / delta, Math.Min(1, delta * 10));

        if (_hasNewContent || !_viewBox.IsCloseTo(_lastView) || !_contentBox.IsCloseTo(_lastContent)
            || !content.AnchoredPosition.IsCloseTo(_lastPosition))
        {
            _hasNewContent = false;
            UpdateScrollbars(offset);
            NotifyValueChanged(normalizedPosition);
            UpdatePrevData();
        }

        UpdateScrollbarVisibility();
    }

    /// <summary>Lets released content glide, or spring back if it is past its end. Returns the remaining offset to that end.</summary>
    private Vector2 Glide(Vector2 offset, float delta)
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
                    start[axis], start[axis] + offset[axis], ref speed, elasticity, float.PositiveInfinity, delta);
                speeds[axis] = MathF.Abs(speed) < MinSpeed ? 0 : speed;
                continue;
            }

            speed = inertia ? speed * MathF.Pow(decelerationRate, delta) : 0;
            speeds[axis] = MathF.Abs(speed) < MinSpeed ? 0 : speed;
            position[axis] += speeds[axis] * delta;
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
        _viewBox = ScrollBox.FromRect(View.Rect);
        MeasureContent();
    }

    /// <summary>Measures the content, which counts as at least as large as the view.</summary>
    private protected void MeasureContent()
    {
        if (content == null)
        {
            _contentBox = default;
            return;
        }

        var (min, max) = ScrollBox.Around(content, View);
        var missing = Vector2.Max(_viewBox.Size - (max - min), Vector2.Zero);
        _contentBox = new ScrollBox(min - missing * content.Pivot, max + missing * (Vector2.One - content.Pivot));
    }

    /// <summary>Returns the correction that makes the content cover the view again after the given move.</summary>
    private protected virtual Vector2 CalculateOffset(Vector2 move)
    {
        var offset = Vector2.Zero;
        if (movementType == MovementType.Unrestricted)
            return offset;

        var (min, max) = (_contentBox.Min + move, _contentBox.Max + move);
        var (viewMin, viewMax) = (_viewBox.Min, _viewBox.Max);
        if (horizontal)
            offset.X = viewMin.X < min.X ? viewMin.X - min.X : viewMax.X > max.X ? viewMax.X - max.X : 0;
        if (vertical)
            offset.Y = viewMax.Y > max.Y ? viewMax.Y - max.Y : viewMin.Y < min.Y ? viewMin.Y - min.Y : 0;
        return offset;
    }

    /// <param name="value">0 for the left or bottom end, 1 for the opposite one.</param>
    /// <param name="axis">0 horizontal, 1 vertical.</param>
    protected virtual void SetNormalizedPosition(float value, int axis)
    {
        if (content == null)
            return;

        EnsureLayoutHasRebuilt();
        UpdateBounds();
        var hidden = _contentBox.Size[axis] - _viewBox.Size[axis];
        var offset = _viewBox.Min[axis] - value * hidden - _contentBox.Min[axis];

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
        _lastPosition = content == null ? Vector2.Zero : content.AnchoredPosition;
        (_lastView, _lastContent) = (_viewBox, _contentBox);
    }

    private float GetNormalizedPosition(int axis)
    {
        UpdateBounds();
        var hidden = _contentBox.Size[axis] - _viewBox.Size[axis];
        var before = _viewBox.Min[axis] - _contentBox.Min[axis];
        return IsLongerThanView(axis) ? before / hidden : before > 0 ? 1 : 0;
    }
}
