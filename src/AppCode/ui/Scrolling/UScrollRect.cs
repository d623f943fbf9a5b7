/// <summary>A scroll view that reports its drags to scripts, and can pass them to the scroll view around it.</summary>
[LuaVisible]
public sealed class UScrollRect : ScrollRectBase
{
    /// <summary>Tolerance at the ends of the content, in UI units, because positions are rounded.</summary>
    private const float EndTolerance = 0.1f;

    /// <summary>Whether drags move the content.</summary>
    public bool allowDrag = true;

    public ParentMoveType parentMoveType;

    /// <summary>
    /// Distance limit for <see cref="parentMoveType"/>, in UI units: along this view for <see cref="ParentMoveType.WithinDelta"/>,
    /// perpendicular to it for <see cref="ParentMoveType.OnlyOne"/>.
    /// </summary>
    public float parentScrollLimit;

    private PointerEvent? _dragEvent;
    private bool _isForwardingBegin;
    private bool _isForwardingDrag;
    private bool _isForwardingEnd;

    /// <summary>Whether the outer view is <see cref="parentUScroll"/> instead of <see cref="parentScroll"/>.</summary>
    [Saved]
    public bool UseUParent { get; set; }

    [Saved]
    public ScrollView? parentScroll { get; set; }

    [Saved]
    public UScrollRect? parentUScroll { get; set; }

    [Saved]
    public ScrollRectEvent onValueChanged { get; set; } = new();

    [Saved]
    public UGoodsButtonDragEvent onBeginDrag { get; set; } = new();

    [Saved]
    public UGoodsButtonDragEvent onDrag { get; set; } = new();

    [Saved]
    public UGoodsButtonDragEvent onEndDrag { get; set; } = new();

    private Component? OuterView => UseUParent ? parentUScroll : parentScroll;

    public override void OnBeginDrag(PointerEvent eventData)
    {
        if (_isForwardingBegin || !TryBeginDrag(eventData))
            return;

        _dragEvent = eventData;
        onBeginDrag?.Invoke(eventData.Position);
        ForwardToOuterView(ref _isForwardingBegin, eventData, static (outer, drag) => ((IBeginDragHandler)outer).OnBeginDrag(drag));
    }

    public override void OnDrag(PointerEvent eventData)
    {
        if (_isForwardingDrag || !allowDrag || !TryGetDraggedPosition(eventData, out var delta, out var position))
            return;

        onDrag?.Invoke(eventData.Position);
        var outer = OuterView;
        var isForOuter = outer != null && IsDragForOuterView(delta, position);
        if (outer == null || MovesOwnContent(isForOuter))
            SetContentAnchoredPosition(position);
        if (isForOuter)
            ForwardToOuterView(ref _isForwardingDrag, eventData, static (outer, drag) => ((IDragHandler)outer).OnDrag(drag));
    }

    public override void OnEndDrag(PointerEvent eventData)
    {
        if (_isForwardingEnd || eventData.Button != 0)
            return;

        base.OnEndDrag(eventData);
        onEndDrag?.Invoke(eventData.Position);
        ForwardToOuterView(ref _isForwardingEnd, eventData, static (outer, drag) => ((IEndDragHandler)outer).OnEndDrag(drag));
    }

    /// <summary>Overrides where the current drag began: the content's position and the pointer's.</summary>
    public void SetDragParams(float x, float y, float cursorX, float cursorY) =>
        (_contentStartPosition, _pointerStartPosition) = (new Vector2(x, y), new Vector2(cursorX, cursorY));

    public void GetDragParams(out float x, out float y, out float cursorX, out float cursorY) =>
        (x, y, cursorX, cursorY) = (_contentStartPosition.X, _contentStartPosition.Y, _pointerStartPosition.X, _pointerStartPosition.Y);

    protected override void OnDisabled()
    {
        // The outer view has received the start of the drag, too. Let it continue the drag alone.
        if (_isDragging && OuterView is Component outer && outer != null && _dragEvent!.DraggedObject == SceneObject)
            _dragEvent.DraggedObject = outer.SceneObject;
        base.OnDisabled();
    }

    private protected override void NotifyValueChanged(Vector2 position) => onValueChanged?.Invoke(position);

    /// <summary>
    /// Passes an event to the outer view. The flag prevents endless recursion if views are each other's outer view, or their own.
    /// </summary>
    private void ForwardToOuterView(ref bool isForwarding, PointerEvent eventData, Action<Component, PointerEvent> handler)
    {
        if (OuterView is not Component outer || outer == null)
            return;

        isForwarding = true;
        try
        {
            handler(outer, eventData);
        }
        finally
        {
            isForwarding = false;
        }
    }

    /// <summary>Whether the current drag moves this view's content.</summary>
    /// <param name="isForOuterView">Whether the drag is passed to the outer view.</param>
    private bool MovesOwnContent(bool isForOuterView) => parentMoveType switch
    {
        ParentMoveType.Clamp or ParentMoveType.WithinDelta => true,
        ParentMoveType.OnlyOne => !isForOuterView && (vertical || horizontal),
        _ => false,
    };

    /// <summary>Whether the current drag is passed to the outer view.</summary>
    private bool IsDragForOuterView(Vector2 delta, Vector2 position)
    {
        var hidden = _bounds.Content.Size - _bounds.View.Size;
        var limit = parentScrollLimit;
        switch (parentMoveType)
        {
            case ParentMoveType.Clamp:
                return (vertical && (position.Y < -EndTolerance || position.Y > hidden.Y + EndTolerance))
                    || (horizontal && (position.X < -EndTolerance || position.X > hidden.X + EndTolerance));
            case ParentMoveType.WithinDelta:
                return (vertical && MathF.Abs(delta.Y) < limit) || (horizontal && MathF.Abs(delta.X) < limit);
            case ParentMoveType.OnlyOne when vertical || horizontal:
                var (along, across) = vertical ? (MathF.Abs(delta.Y), MathF.Abs(delta.X)) : (MathF.Abs(delta.X), MathF.Abs(delta.Y));
                return along <= across || across > limit;
            default:
                return false;
        }
    }
}

/// <summary>Determines which drags an inner scroll view passes to the outer one.</summary>
[LuaVisible]
public enum ParentMoveType
{
    /// <summary>Drags past the ends of the inner view, which must be vertical.</summary>
    Clamp,

    /// <summary>Drags that have moved less than <see cref="UScrollRect.parentScrollLimit"/> along the inner view.</summary>
    WithinDelta,

    /// <summary>Drags perpendicular to the inner view, which doesn't move during such a drag.</summary>
    OnlyOne,
}

/// <summary>Listeners receive the scroll view's normalized position.</summary>
[LuaVisible]
public sealed class ScrollRectEvent : ListenerList<Vector2>;
