/// <summary>What the scripts' scroll views have in common: content that moves behind a view, by hand, wheel and scrollbars.</summary>
public abstract partial class ScrollRectCore : UIComponent, IInitializePotentialDragHandler, IBeginDragHandler,
    IDragHandler, IEndDragHandler, IScrollHandler, ILateStep, ICanvasElement, ILayoutElement, ILayoutController
{
    /// <summary>What is moved.</summary>
    [Saved]
    public UIRect? content { get; set; }

    [Saved]
    public bool horizontal { get; set; } = true;

    [Saved]
    public bool vertical { get; set; } = true;

    [Saved]
    public MovementType movementType { get; set; } = MovementType.Elastic;

    /// <summary>Roughly the seconds that springing back takes.</summary>
    [Saved]
    public float elasticity { get; set; } = 0.1f;

    /// <summary>Whether released content glides on.</summary>
    [Saved]
    public bool inertia { get; set; } = true;

    /// <summary>The part of the speed that is left after a second.</summary>
    [Saved]
    public float decelerationRate { get; set; } = 0.135f;

    /// <summary>The way of one turn of the wheel.</summary>
    [Saved]
    public float scrollSensitivity { get; set; } = 1;

    /// <summary>Where the content is seen; none is the component's own rectangle.</summary>
    [Saved]
    public UIRect? viewport
    {
        get;
        set
        {
            field = value;
            SetDirtyCaching();
        }
    }

    /// <summary>Units a second.</summary>
    public Vector2 velocity { get; set; }

    public float minWidth => -1;

    public float preferredWidth => -1;

    public float flexibleWidth => -1;

    public float minHeight => -1;

    public float preferredHeight => -1;

    public float flexibleHeight => -1;

    public int layoutPriority => -1;

    private protected UIRect View => viewport != null ? viewport : UIRect;

    public override bool IsActive() => base.IsActive() && content != null;

    public virtual void StopMovement() => velocity = Vector2.Zero;

    public virtual void OnScroll(PointerEvent data)
    {
        if (!IsActive())
            return;

        EnsureLayoutHasRebuilt();
        UpdateBounds();
        var way = new Vector2(data.ScrollDelta.X, -data.ScrollDelta.Y);
        if (vertical && !horizontal)
            way = new Vector2(0, MathF.Abs(way.X) > MathF.Abs(way.Y) ? way.X : way.Y);
        else if (horizontal && !vertical)
            way = new Vector2(MathF.Abs(way.Y) > MathF.Abs(way.X) ? way.Y : way.X, 0);

        way *= scrollSensitivity;
        if (movementType == MovementType.Clamped)
            way += CalculateOffset(way);
        SetContentAnchoredPosition(content!.AnchoredPosition + way);
    }

    /// <summary>Tells the listeners the new normalised position.</summary>
    private protected abstract void TellValueChanged(Vector2 position);

    protected override void OnEnabled()
    {
        Listen(isOn: true);
        Engine.Current.Ui.Rebuilds.AddLayout(this);
        SetDirty();
    }

    protected override void OnDisabled()
    {
        Engine.Current.Ui.Rebuilds.Remove(this);
        Listen(isOn: false);
        _hasRebuiltLayout = false;
        _tracker.Clear();
        // The end of a drag is not told to what is hidden.
        _isDragging = false;
        velocity = Vector2.Zero;
        Layout.MarkForRebuild(UIRect);
    }
}
