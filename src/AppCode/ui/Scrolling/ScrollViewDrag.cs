/// <summary>Lets the scroll view on the same object rest at whole pages: each swipe turns one.</summary>
[LuaVisible]
public sealed class ScrollViewDrag : Component, IBeginDragHandler, IDragHandler, IEndDragHandler, IStep
{
    /// <summary>The part of a page that a swipe has to move to turn it.</summary>
    private const float _ratio = 0.4f;

    /// <summary>Units from its place at which a page is there.</summary>
    private const float Near = 5;

    private UIRect? _content;
    private int _axis = -1;
    private float _spacing;
    private float _cellSize;
    private float _initialPos;
    private float _lerp_target;
    private Vector3 _lerpPos;
    private bool _lerp;
    private bool _isDragged;

    [Saved]
    public ScrollDragEvent onBeginDrag { get; set; } = new();

    [Saved]
    public ScrollDragEvent onDrag { get; set; } = new();

    /// <summary>Told where the content glides to.</summary>
    [Saved]
    public ScrollDragEvent onEndDrag { get; set; } = new();

    /// <summary>Where the content is when the next swipe begins.</summary>
    public void setInitialPosition(float pos) => _lerp_target = pos;

    public void OnBeginDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        _initialPos = _lerp_target;
        (_isDragged, _lerp) = (true, false);
    }

    public void OnDrag(PointerEvent eventData)
    {
    }

    public void OnEndDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        ChoosePage();
        onEndDrag.Invoke(new Vector2(_lerpPos.X, _lerpPos.Y));
    }

    void IStep.Step(in FrameTime time)
    {
        if (!_lerp || _content == null)
            return;

        _content.LocalPosition = Vector3.Lerp(_content.LocalPosition, _lerpPos, Math.Min(1, time.Delta * 10));
        if (Vector3.Distance(_content.LocalPosition, _lerpPos) >= Near)
            return;

        _content.LocalPosition = _lerpPos;
        _lerp = false;
        _initialPos = _lerp_target;
    }

    protected override void OnCreated()
    {
        var view = GetComponent<ScrollView>();
        _content = view == null ? null : view.Content;
        var group = _content == null ? null : _content.GetComponent<LineLayoutGroup>();
        if (group == null)
        {
            GameConsole.Error("不支持GridLayoutGroup");
            return;
        }

        _axis = group is HorizontalLayoutGroup ? 0 : 1;
        _spacing = group.Spacing;
        _initialPos = _content!.LocalPosition[_axis];
    }

    protected override void OnDisabled()
    {
        // The end of a drag is not told to what is hidden.
        if (_isDragged)
            ChoosePage();
    }

    private void ChoosePage()
    {
        _isDragged = false;
        if (_axis < 0 || _content == null || _content.ChildCount == 0)
            return;

        if (_cellSize == 0)
            _cellSize = ((UIRect)_content.GetChild(0)).Rect.Size[_axis];

        var way = _content.LocalPosition[_axis] - _initialPos;
        var target = _initialPos;
        if (MathF.Abs(way) > _ratio * _cellSize)
            target += (_cellSize + _spacing) * (way > 0 ? 1 : -1);
        if (_axis == 0)
            target = Math.Min(0, KeepLastPage(_content, target));

        _lerp_target = target;
        _lerpPos = _content.LocalPosition;
        _lerpPos[_axis] = target;
        _lerp = true;
    }

    /// <summary>The scroll view would pull a page after the last one back for ever.</summary>
    private static float KeepLastPage(UIRect content, float target)
    {
        var hidden = content.Rect.width - ((UIRect)content.Parent!).Rect.width;
        return hidden > 0 ? Math.Max(target, -hidden) : target;
    }
}
