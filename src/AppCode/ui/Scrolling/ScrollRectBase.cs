/// <summary>
/// Base class of the scroll views that scripts use. The player moves their content by dragging, with the mouse wheel or with scrollbars.
/// </summary>
public abstract partial class ScrollRectBase : UIComponent, IInitializePotentialDragHandler, IBeginDragHandler,
    IDragHandler, IEndDragHandler, IScrollHandler, ILateStep, ICanvasElement, ILayoutElement, ILayoutController
{
    /// <summary>The rectangle that scrolls.</summary>
    [Saved]
    public UIRect? content { get; set; }

    [Saved]
    public bool horizontal { get; set; } = true;

    [Saved]
    public bool vertical { get; set; } = true;

    [Saved]
    public MovementType movementType { get; set; } = MovementType.Elastic;

    /// <summary>Approximate time to spring back, in seconds.</summary>
    [Saved]
    public float elasticity { get; set; } = 0.1f;

    /// <summary>Whether the content keeps moving after its release.</summary>
    [Saved]
    public bool inertia { get; set; } = true;

    /// <summary>Fraction of the speed that remains after a second.</summary>
    [Saved]
    public float decelerationRate { get; set; } = 0.135f;

    /// <summary>Distance per step of the mouse wheel, in UI units.</summary>
    [Saved]
    public float scrollSensitivity { get; set; } = 1;

    /// <summary>The area in which the content is visible. If null, the component's own rectangle.</summary>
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

    /// <summary>In UI units per second.</summary>
    public Vector2 velocity { get; set; }

    public float minWidth => -1;

    public float preferredWidth => -1;

    public float flexibleWidth => -1;

    public float minHeight => -1;

    public float preferredHeight => -1;

    public float flexibleHeight => -1;

    public int layoutPriority => -1;

    private protected UIRect EffectiveViewport => viewport != null ? viewport : UIRect;

    public override bool IsActive() => base.IsActive() && content != null;

    public virtual void StopMovement() => velocity = Vector2.Zero;

    public virtual void OnScroll(PointerEvent data)
    {
        if (!IsActive())
            return;

        EnsureLayoutHasRebuilt();
        UpdateBounds();
        var delta = ScrollMotion.FromWheel(data.ScrollDelta, horizontal, vertical) * scrollSensitivity;
        if (movementType == MovementType.Clamped)
            delta += CalculateOffset(delta);
        SetContentAnchoredPosition(content!.AnchoredPosition + delta);
    }

    /// <summary>Notifies the listeners of the new normalized position.</summary>
    private protected abstract void NotifyValueChanged(Vector2 position);

    protected override void OnEnabled()
    {
        SetListening(listen: true);
        Engine.Current.UI.RebuildQueue.QueueLayout(this);
        SetDirty();
    }

    protected override void OnDisabled()
    {
        Engine.Current.UI.RebuildQueue.Remove(this);
        SetListening(listen: false);
        _hasRebuiltLayout = false;
        _drivenRectTracker.Clear();
        // Disabled components don't receive the end of a drag.
        _isDragging = false;
        velocity = Vector2.Zero;
        Layout.MarkForRebuild(UIRect);
    }
}

/// <summary>Behavior of content that is moved past its end.</summary>
[LuaVisible]
public enum MovementType
{
    Unrestricted,

    /// <summary>The content follows with resistance and springs back.</summary>
    Elastic,
    Clamped,
}

/// <summary>Determines when a scrollbar is shown.</summary>
[LuaVisible]
public enum ScrollbarVisibility
{
    Permanent,
    AutoHide,

    /// <summary>The view extends over the space of a hidden scrollbar.</summary>
    AutoHideAndExpandViewport,
}
