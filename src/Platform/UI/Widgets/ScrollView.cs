namespace Platform;

/// <summary>Displays a part of larger content, which is scrolled by dragging, with the mouse wheel and with scrollbars.</summary>
public partial class ScrollView : UIComponent, IInitializePotentialDragHandler, IBeginDragHandler, IDragHandler,
    IEndDragHandler, IScrollHandler, ILateStep
{
    /// <summary>A press on content that moves faster, in units per second, only stops it and clicks nothing.</summary>
    public const float MaxClickSpeed = 100;

    private bool _isDragging;
    private Vector2 _dragStart;
    private Vector2 _contentStartPosition;

    [Saved]
    public UIRect? Content { get; set; }

    /// <summary>The area in which the content is visible; null for the view's own rectangle.</summary>
    [Saved]
    public UIRect? Viewport { get; set; }

    [Saved]
    public bool Horizontal { get; set; } = true;

    [Saved]
    public bool Vertical { get; set; } = true;

    [Saved]
    public ScrollMovement Movement { get; set; } = ScrollMovement.Elastic;

    /// <summary>In seconds. Springing back takes about three times as long.</summary>
    [Saved]
    public float Elasticity { get; set; } = 0.1f;

    /// <summary>Whether released content keeps moving.</summary>
    [Saved]
    public bool Inertia { get; set; } = true;

    /// <summary>Fraction of the speed that remains after one second.</summary>
    [Saved]
    public float DecelerationRate { get; set; } = 0.135f;

    /// <summary>Distance per notch of the mouse wheel, in layout units.</summary>
    [Saved]
    public float ScrollSensitivity { get; set; } = 40;

    [Saved]
    public Scrollbar? HorizontalScrollbar
    {
        get;
        set => SetScrollbar(ref field, value, OnHorizontalScrollbarChanged);
    }

    [Saved]
    public Scrollbar? VerticalScrollbar
    {
        get;
        set => SetScrollbar(ref field, value, OnVerticalScrollbarChanged);
    }

    /// <summary>Whether scrollbars are hidden while all content is visible.</summary>
    [Saved]
    public bool HideIdleScrollbars { get; set; }

    /// <summary>Called with the normalized position when the content has moved.</summary>
    [Saved]
    public ListenerList<Vector2> OnValueChanged { get; set; } = new();

    /// <summary>In units per second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>0 is the left or lower end of the content, 1 the right or upper end.</summary>
    public Vector2 NormalizedPosition
    {
        get => new(GetNormalizedPosition(0), GetNormalizedPosition(1));
        set
        {
            SetNormalizedPosition(0, value.X);
            SetNormalizedPosition(1, value.Y);
        }
    }

    public float HorizontalNormalizedPosition
    {
        get => GetNormalizedPosition(0);
        set => SetNormalizedPosition(0, value);
    }

    public float VerticalNormalizedPosition
    {
        get => GetNormalizedPosition(1);
        set => SetNormalizedPosition(1, value);
    }

    private UIRect EffectiveViewport => Viewport != null ? Viewport : UIRect;

    public override bool IsActive() => base.IsActive() && Content != null;

    public void StopMovement() => Velocity = Vector2.Zero;

    public virtual void OnScroll(PointerEvent eventData)
    {
        if (!IsActive())
            return;

        var offset = ScrollMotion.FromWheel(eventData.ScrollDelta, Horizontal, Vertical) * ScrollSensitivity;
        if (Movement == ScrollMovement.Clamped)
            offset += GetOverscrollCorrection(offset);
        MoveContent(Content!.AnchoredPosition + offset);
    }

    public virtual void OnInitializePotentialDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        // Clamped content keeps its velocity at its end, but doesn't move.
        var canMove = Movement != ScrollMovement.Clamped || Content == null || GetOverscrollCorrection(Velocity) != -Velocity;
        if (!_isDragging && canMove && Velocity.Length() > MaxClickSpeed)
            eventData.CancelClick();
        Velocity = Vector2.Zero;
    }

    public virtual void OnBeginDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0 || !IsActive())
            return;

        ScreenSpace.TryGetLocalPoint(EffectiveViewport, eventData.Position, eventData.PressCamera, out _dragStart);
        _contentStartPosition = Content!.AnchoredPosition;
        _isDragging = true;
    }

    public virtual void OnDrag(PointerEvent eventData)
    {
        if (!_isDragging || eventData.Button != 0 || !IsActive()
            || !ScreenSpace.TryGetLocalPoint(EffectiveViewport, eventData.Position, eventData.PressCamera, out var point))
        {
            return;
        }

        var position = _contentStartPosition + point - _dragStart;
        var correction = GetOverscrollCorrection(position - Content!.AnchoredPosition);
        position += correction;
        if (Movement == ScrollMovement.Elastic)
            position -= GetBounds().GetOverscroll(correction);
        MoveContent(position);
    }

    public virtual void OnEndDrag(PointerEvent eventData)
    {
        if (eventData.Button == 0)
            _isDragging = false;
    }

    protected internal override void OnEnabled()
    {
        SetListening(HorizontalScrollbar, OnHorizontalScrollbarChanged, listen: true);
        SetListening(VerticalScrollbar, OnVerticalScrollbarChanged, listen: true);
    }

    protected internal override void OnDisabled()
    {
        SetListening(HorizontalScrollbar, OnHorizontalScrollbarChanged, listen: false);
        SetListening(VerticalScrollbar, OnVerticalScrollbarChanged, listen: false);
        _isDragging = false;
        Velocity = Vector2.Zero;
    }

    private void OnHorizontalScrollbarChanged(float value) => SetNormalizedPosition(0, value);

    private void OnVerticalScrollbarChanged(float value) => SetNormalizedPosition(1, value);

    private void SetScrollbar(ref Scrollbar? field, Scrollbar? value, Action<float> listener)
    {
        if (IsRunning)
            SetListening(field, listener, listen: false);
        field = value;
        if (IsRunning)
            SetListening(value, listener, listen: true);
    }

    private static void SetListening(Scrollbar? scrollbar, Action<float> listener, bool listen)
    {
        if (scrollbar == null)
            return;

        if (listen)
            scrollbar.OnValueChanged.AddListener(listener);
        else
            scrollbar.OnValueChanged.RemoveListener(listener);
    }
}

/// <summary>The behavior of content that is moved past its ends.</summary>
public enum ScrollMovement
{
    Unrestricted,

    /// <summary>The content springs back.</summary>
    Elastic,

    /// <summary>The content stops at its end.</summary>
    Clamped,
}
