namespace Platform;

/// <summary>Shows a part of something larger, moved by dragging, by the wheel and by scrollbars.</summary>
public partial class ScrollView : UIComponent, IInitializePotentialDragHandler, IBeginDragHandler, IDragHandler,
    IEndDragHandler, IScrollHandler, ILateStep
{
    /// <summary>What is moved.</summary>
    [Saved]
    public UIRect? Content { get; set; }

    /// <summary>Where the content is seen; none is the view's own rectangle.</summary>
    [Saved]
    public UIRect? Viewport { get; set; }

    [Saved]
    public bool Horizontal { get; set; } = true;

    [Saved]
    public bool Vertical { get; set; } = true;

    [Saved]
    public ScrollMovement Movement { get; set; } = ScrollMovement.Elastic;

    /// <summary>Roughly the seconds that springing back takes.</summary>
    [Saved]
    public float Elasticity { get; set; } = 0.1f;

    /// <summary>Whether released content glides on.</summary>
    [Saved]
    public bool Inertia { get; set; } = true;

    /// <summary>The part of the speed that is left after a second.</summary>
    [Saved]
    public float DecelerationRate { get; set; } = 0.135f;

    /// <summary>The way of one turn of the wheel.</summary>
    [Saved]
    public float ScrollSensitivity { get; set; } = 40;

    [Saved]
    public Scrollbar? HorizontalScrollbar
    {
        get;
        set => SetScrollbar(ref field, value, OnHorizontalScrollbar);
    }

    [Saved]
    public Scrollbar? VerticalScrollbar
    {
        get;
        set => SetScrollbar(ref field, value, OnVerticalScrollbar);
    }

    /// <summary>Whether a scrollbar goes while everything is visible.</summary>
    [Saved]
    public bool HideIdleScrollbars { get; set; }

    /// <summary>Told the normalised position when the content has moved.</summary>
    [Saved]
    public ListenerList<Vector2> OnValueChanged { get; set; } = new();

    /// <summary>The content's speed in units a second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>0 shows the left or lower end, 1 the right or upper one.</summary>
    public Vector2 NormalizedPosition
    {
        get => new(GetNormalized(0), GetNormalized(1));
        set
        {
            SetNormalized(0, value.X);
            SetNormalized(1, value.Y);
        }
    }

    public float HorizontalNormalizedPosition
    {
        get => GetNormalized(0);
        set => SetNormalized(0, value);
    }

    public float VerticalNormalizedPosition
    {
        get => GetNormalized(1);
        set => SetNormalized(1, value);
    }

    private UIRect View => Viewport != null ? Viewport : UIRect;

    public override bool IsActive() => base.IsActive() && Content != null;

    public void StopMovement() => Velocity = Vector2.Zero;

    public virtual void OnScroll(PointerEvent eventData)
    {
        if (!IsActive())
            return;

        var way = new Vector2(eventData.ScrollDelta.X, -eventData.ScrollDelta.Y);
        if (Vertical && !Horizontal)
            way = new Vector2(0, MathF.Abs(way.X) > MathF.Abs(way.Y) ? way.X : way.Y);
        else if (Horizontal && !Vertical)
            way = new Vector2(MathF.Abs(way.Y) > MathF.Abs(way.X) ? way.Y : way.X, 0);

        way *= ScrollSensitivity;
        if (Movement == ScrollMovement.Clamped)
            way += GetExcess(way);
        MoveContent(Content!.AnchoredPosition + way);
    }

    protected internal override void OnEnabled()
    {
        Listen(HorizontalScrollbar, OnHorizontalScrollbar, isOn: true);
        Listen(VerticalScrollbar, OnVerticalScrollbar, isOn: true);
    }

    protected internal override void OnDisabled()
    {
        Listen(HorizontalScrollbar, OnHorizontalScrollbar, isOn: false);
        Listen(VerticalScrollbar, OnVerticalScrollbar, isOn: false);
        _isDragging = false;
        Velocity = Vector2.Zero;
    }

    private void OnHorizontalScrollbar(float value) => SetNormalized(0, value);

    private void OnVerticalScrollbar(float value) => SetNormalized(1, value);

    private void SetScrollbar(ref Scrollbar? field, Scrollbar? value, Action<float> listener)
    {
        if (IsRunning)
            Listen(field, listener, isOn: false);
        field = value;
        if (IsRunning)
            Listen(value, listener, isOn: true);
    }

    private static void Listen(Scrollbar? bar, Action<float> listener, bool isOn)
    {
        if (bar == null)
            return;

        if (isOn)
            bar.OnValueChanged.AddListener(listener);
        else
            bar.OnValueChanged.RemoveListener(listener);
    }
}
