namespace Platform;

public partial class ScrollView
{
    private Vector2 _lastContentPosition;
    private ScrollBounds _lastBounds;

    void ILateStep.LateStep(in FrameTime time)
    {
        if (Content == null || time.UnscaledDeltaTime <= 0)
            return;

        if (!_isDragging)
            MoveReleasedContent(time.UnscaledDeltaTime);
        else if (Inertia)
            Velocity = ScrollMotion.MeasureVelocity(Velocity, Content.AnchoredPosition - _lastContentPosition, time.UnscaledDeltaTime);

        NotifyIfChanged();
    }

    /// <summary>Sets the content's position on the axes that can scroll.</summary>
    protected virtual void MoveContent(Vector2 position)
    {
        var current = Content!.AnchoredPosition;
        if (!Horizontal)
            position.X = current.X;
        if (!Vertical)
            position.Y = current.Y;
        if (!position.IsCloseTo(current))
            Content.AnchoredPosition = position;
    }

    /// <summary>Moves content that isn't being dragged. It springs back if it is past its end, and otherwise slows down.</summary>
    private void MoveReleasedContent(float deltaTime)
    {
        var correction = GetOverscrollCorrection(Vector2.Zero);
        if (correction == Vector2.Zero && Velocity == Vector2.Zero)
            return;

        var velocity = Velocity;
        var position = ScrollMotion.Step(
            Content!.AnchoredPosition, Movement == ScrollMovement.Elastic ? correction : Vector2.Zero, ref velocity, Elasticity,
            Inertia ? DecelerationRate : 0, deltaTime);
        Velocity = velocity;
        if (Movement == ScrollMovement.Clamped)
            position += GetOverscrollCorrection(position - Content.AnchoredPosition);
        MoveContent(position);
    }

    /// <summary>Notifies listeners and updates the scrollbars if anything has changed.</summary>
    private void NotifyIfChanged()
    {
        var bounds = GetBounds();
        var position = Content!.AnchoredPosition;
        if (position == _lastContentPosition && bounds == _lastBounds)
            return;

        (_lastContentPosition, _lastBounds) = (position, bounds);
        UpdateScrollbar(HorizontalScrollbar, 0, Horizontal);
        UpdateScrollbar(VerticalScrollbar, 1, Vertical);
        OnValueChanged.Invoke(NormalizedPosition);
    }

    private void UpdateScrollbar(Scrollbar? scrollbar, int axis, bool canScroll)
    {
        if (scrollbar == null)
            return;

        scrollbar.SceneObject.SetActive(canScroll && (!HideIdleScrollbars || _lastBounds.IsContentLonger(axis)));
        _lastBounds.UpdateScrollbar(scrollbar, axis, GetOverscrollCorrection(Vector2.Zero)[axis]);
    }

    private ScrollBounds GetBounds() => ScrollBounds.Measure(EffectiveViewport, Content!);

    /// <summary>Returns how far the content must move back to cover the view again after a move.</summary>
    private Vector2 GetOverscrollCorrection(Vector2 move) =>
        Movement == ScrollMovement.Unrestricted ? Vector2.Zero : GetBounds().GetCorrection(move, Horizontal, Vertical);

    private float GetNormalizedPosition(int axis) => Content == null ? 0 : GetBounds().GetNormalizedPosition(axis);

    private void SetNormalizedPosition(int axis, float value)
    {
        if (Content == null)
            return;

        Engine.Current.UI.UpdateLayout(Content);
        var move = GetBounds().GetMoveTo(value, axis);
        if (move == 0)
            return;

        var (position, velocity) = (Content.AnchoredPosition, Velocity);
        position[axis] += move;
        velocity[axis] = 0;
        (Content.AnchoredPosition, Velocity) = (position, velocity);
    }
}
