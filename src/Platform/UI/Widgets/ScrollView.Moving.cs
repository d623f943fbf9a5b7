namespace Platform;

public partial class ScrollView
{
    /// <summary>In units per second. Slower content stops.</summary>
    private const float MinSpeed = 1;

    private Vector2 _lastContentPosition;
    private Rect _lastContentBounds;
    private Rect _lastViewRect;

    void ILateStep.LateStep(in FrameTime time)
    {
        if (Content == null || time.UnscaledDeltaTime <= 0)
            return;

        var position = Content.AnchoredPosition;
        if (!_isDragging)
            MoveReleasedContent(time.UnscaledDeltaTime);
        else if (Inertia)
            Velocity = Vector2.Lerp(
                Velocity, (position - _lastContentPosition) / time.UnscaledDeltaTime, Math.Min(1, time.UnscaledDeltaTime * 10));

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

        var position = Content!.AnchoredPosition;
        var velocity = Velocity;
        for (var axis = 0; axis < 2; axis++)
        {
            var speed = velocity[axis];
            if (Movement == ScrollMovement.Elastic && correction[axis] != 0)
            {
                position[axis] = SmoothDamp.Step(
                    position[axis], position[axis] + correction[axis], ref speed, Elasticity, float.MaxValue, deltaTime);
            }
            else
            {
                speed = Inertia ? speed * MathF.Pow(DecelerationRate, deltaTime) : 0;
                position[axis] += speed * deltaTime;
            }

            velocity[axis] = MathF.Abs(speed) < MinSpeed ? 0 : speed;
        }

        Velocity = velocity;
        if (Movement == ScrollMovement.Clamped)
            position += GetOverscrollCorrection(position - Content.AnchoredPosition);
        MoveContent(position);
    }

    /// <summary>Notifies listeners and updates the scrollbars if anything has changed.</summary>
    private void NotifyIfChanged()
    {
        var content = GetContentBounds();
        var view = EffectiveViewport.Rect;
        var position = Content!.AnchoredPosition;
        if (position == _lastContentPosition && content == _lastContentBounds && view == _lastViewRect)
            return;

        (_lastContentPosition, _lastContentBounds, _lastViewRect) = (position, content, view);
        UpdateScrollbar(HorizontalScrollbar, 0, Horizontal, content, view);
        UpdateScrollbar(VerticalScrollbar, 1, Vertical, content, view);
        OnValueChanged.Invoke(NormalizedPosition);
    }

    private void UpdateScrollbar(Scrollbar? scrollbar, int axis, bool canScroll, Rect content, Rect view)
    {
        if (scrollbar == null)
            return;

        var length = content.Size[axis];
        scrollbar.SceneObject.SetActive(canScroll && (!HideIdleScrollbars || length > view.Size[axis] + 0.01f));
        var overscroll = MathF.Abs(GetOverscrollCorrection(Vector2.Zero)[axis]);
        scrollbar.Follow(GetNormalizedPosition(axis), length <= 0 ? 1 : (view.Size[axis] - overscroll) / length);
    }

    /// <summary>Returns the content's rectangle in the view's local space, enlarged to at least the size of the view.</summary>
    private Rect GetContentBounds()
    {
        var bounds = Content!.GetBoundsIn(EffectiveViewport);
        var size = Vector2.Max(bounds.Size, EffectiveViewport.Rect.Size);
        var corner = bounds.Position - (size - bounds.Size) * Content.Pivot;
        return new Rect(corner.X, corner.Y, size.X, size.Y);
    }

    /// <summary>Returns how far the content must move back to cover the view again after a move.</summary>
    private Vector2 GetOverscrollCorrection(Vector2 move)
    {
        if (Movement == ScrollMovement.Unrestricted)
            return Vector2.Zero;

        var content = GetContentBounds();
        var view = EffectiveViewport.Rect;
        var (min, max) = (content.Position + move, content.Position + content.Size + move);
        var correction = Vector2.Zero;
        if (Horizontal)
            correction.X = min.X > view.x ? view.x - min.X : max.X < view.XMax ? view.XMax - max.X : 0;
        if (Vertical)
            correction.Y = max.Y < view.YMax ? view.YMax - max.Y : min.Y > view.y ? view.y - min.Y : 0;

        // Rounding errors would keep an idle list moving.
        return new Vector2(MathF.Abs(correction.X) < 0.001f ? 0 : correction.X, MathF.Abs(correction.Y) < 0.001f ? 0 : correction.Y);
    }

    private float GetNormalizedPosition(int axis)
    {
        if (Content == null)
            return 0;

        var content = GetContentBounds();
        var view = EffectiveViewport.Rect;
        var hiddenLength = content.Size[axis] - view.Size[axis];
        var hiddenBefore = view.Position[axis] - content.Position[axis];
        return hiddenLength > 0 ? hiddenBefore / hiddenLength : hiddenBefore > 0.001f ? 1 : 0;
    }

    private void SetNormalizedPosition(int axis, float value)
    {
        if (Content == null)
            return;

        // Items added in this frame don't have their size yet. If an update is already running, only the content is laid out.
        Engine.Current.UI.UpdateLayout();
        if (Engine.Current.UI.RebuildQueue.HasQueuedLayout)
            Layout.RebuildNow(Content);

        var content = GetContentBounds();
        var view = EffectiveViewport.Rect;
        var target = view.Position[axis] - value * (content.Size[axis] - view.Size[axis]);
        var move = target - content.Position[axis];

        // Scripts may divide by a count of 0. Content at an infinite position could never be scrolled back.
        if (!float.IsFinite(move) || MathF.Abs(move) < 0.01f)
            return;

        var position = Content.AnchoredPosition;
        position[axis] += move;
        Content.AnchoredPosition = position;
        var velocity = Velocity;
        velocity[axis] = 0;
        Velocity = velocity;
    }
}
