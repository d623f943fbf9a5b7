/// <summary>A scroll view that tells scripts of its drags and can hand them on to the scroll view around it.</summary>
[LuaVisible]
public sealed class UScrollRect : ScrollRectCore
{
    /// <summary>Units past its end at which content still rests there: positions are rounded.</summary>
    private const float Slack = 0.1f;

    /// <summary>Whether drags move the content.</summary>
    public bool allowDrag = true;

    public ParentMoveType parentMoveType;

    /// <summary>The way across or along the list that decides who gets a drag; its meaning depends on the move type.</summary>
    public float parentScrollLimit;

    private PointerEvent? _drag;
    private bool _handsOnBegin;
    private bool _handsOnDrag;
    private bool _handsOnEnd;

    /// <summary>Which of the two parents counts.</summary>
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

    private Component? Outer => UseUParent ? parentUScroll : parentScroll;

    public override void OnBeginDrag(PointerEvent eventData)
    {
        if (_handsOnBegin || !TryBeginDrag(eventData))
            return;

        _drag = eventData;
        onBeginDrag?.Invoke(eventData.Position);
        HandOn(ref _handsOnBegin, eventData, static (outer, drag) => ((IBeginDragHandler)outer).OnBeginDrag(drag));
    }

    public override void OnDrag(PointerEvent eventData)
    {
        if (_handsOnDrag || !allowDrag || !TryGetDragged(eventData, out var way, out var position))
            return;

        onDrag?.Invoke(eventData.Position);
        var outer = Outer;
        var isForOuter = outer != null && IsForOuter(way, position);
        if (outer == null || MovesAlong(isForOuter))
            SetContentAnchoredPosition(position);
        if (isForOuter)
            HandOn(ref _handsOnDrag, eventData, static (outer, drag) => ((IDragHandler)outer).OnDrag(drag));
    }

    public override void OnEndDrag(PointerEvent eventData)
    {
        if (_handsOnEnd || eventData.Button != 0)
            return;

        base.OnEndDrag(eventData);
        onEndDrag?.Invoke(eventData.Position);
        HandOn(ref _handsOnEnd, eventData, static (outer, drag) => ((IEndDragHandler)outer).OnEndDrag(drag));
    }

    /// <summary>Lets a drag go on as if it had begun elsewhere.</summary>
    public void SetDragParams(float x, float y, float cursorX, float cursorY) =>
        (_contentStart, _pointerStart) = (new Vector2(x, y), new Vector2(cursorX, cursorY));

    public void GetDragParams(out float x, out float y, out float cursorX, out float cursorY) =>
        (x, y, cursorX, cursorY) = (_contentStart.X, _contentStart.Y, _pointerStart.X, _pointerStart.Y);

    protected override void OnDisabled()
    {
        // The outer list has begun the drag too, and goes on with it alone.
        if (_isDragging && Outer is Component outer && outer != null && _drag!.DraggedObject == SceneObject)
            _drag.DraggedObject = outer.SceneObject;
        base.OnDisabled();
    }

    private protected override void TellValueChanged(Vector2 position) => onValueChanged?.Invoke(position);

    /// <summary>Lists may name each other, or themselves, as the outer one: an event that comes back is ignored.</summary>
    private void HandOn(ref bool handsOn, PointerEvent eventData, Action<Component, PointerEvent> handler)
    {
        if (Outer is not Component outer || outer == null)
            return;

        handsOn = true;
        try
        {
            handler(outer, eventData);
        }
        finally
        {
            handsOn = false;
        }
    }

    private bool MovesAlong(bool isForOuter) => parentMoveType switch
    {
        ParentMoveType.Clamp or ParentMoveType.WithinDelta => true,
        ParentMoveType.OnlyOne => !isForOuter && (vertical || horizontal),
        _ => false,
    };

    private bool IsForOuter(Vector2 way, Vector2 position)
    {
        var hidden = _contentBox.Size - _viewBox.Size;
        var limit = parentScrollLimit;
        switch (parentMoveType)
        {
            case ParentMoveType.Clamp:
                return (vertical && (position.Y < -Slack || position.Y > hidden.Y + Slack))
                    || (horizontal && (position.X < -Slack || position.X > hidden.X + Slack));
            case ParentMoveType.WithinDelta:
                return (vertical && MathF.Abs(way.Y) < limit) || (horizontal && MathF.Abs(way.X) < limit);
            case ParentMoveType.OnlyOne when vertical || horizontal:
                var (along, across) = vertical ? (MathF.Abs(way.Y), MathF.Abs(way.X)) : (MathF.Abs(way.X), MathF.Abs(way.Y));
                return along <= across || across > limit;
            default:
                return false;
        }
    }
}
