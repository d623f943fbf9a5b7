/// <summary>Lets the scroll view on the same object rest at whole pages: each swipe turns one.</summary>
[LuaVisible]
public sealed class ScrollViewDrag : Component, IBeginDragHandler, IDragHandler, IEndDragHandler, IStep
{
    /// <summary>The part of a page that a swipe has to move to turn it.</summary>
    private const float _ratio = 0.4f;

    /// <summary>Units from its place at which a page is there.</summary>
    private const float Near = 5;

    /// <summary>The part of a page that rounding may cost.</summary>
    private const float Slack = 0.01f;

    private UIRect? _content;
    private int _axis = -1;
    private float _spacing;

    /// <summary>A page's length; 0 until it is known.</summary>
    private float _cellSize;
    private float _viewSize;

    /// <summary>The first page of the last frame: a new one gets its size at the frame's end.</summary>
    private Transform? _firstPage;

    /// <summary>Where the content lies while its first page is in view.</summary>
    private float _start;

    /// <summary>How far from there it was in the last frame.</summary>
    private float _offset;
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
    public void setInitialPosition(float pos) => (_lerp_target, _cellSize, _firstPage) = (pos, 0, null);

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
        if (_content == null)
            return;

        var page = _axis >= 0 && _content.ChildCount > 0 ? _content.GetChild(0) : null;
        if (page != null && page == _firstPage)
            KeepPage(_content);
        _firstPage = page;
        if (!_lerp)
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
            _cellSize = MeasurePage(_content);
        _start = FindStart(_content);

        var way = _content.LocalPosition[_axis] - _initialPos;
        var target = _initialPos;
        if (MathF.Abs(way) > _ratio * _cellSize)
            target = FindNextPage(way > 0 ? 1 : -1);
        if (_axis == 0)
            target = Math.Min(0, KeepLastPage(_content, target));

        _lerp_target = target;
        _lerpPos = _content.LocalPosition;
        _lerpPos[_axis] = target;
        _lerp = true;
    }

    private float MeasurePage(UIRect content) => ((UIRect)content.GetChild(0)).Rect.Size[_axis];

    /// <summary>Other than 0 where the view's origin is not its corner.</summary>
    private float FindStart(UIRect content)
    {
        var (view, own) = (((UIRect)content.Parent!).Rect, content.Rect);
        return _axis == 0 ? view.x - own.x : view.YMax - own.YMax;
    }

    /// <summary>The pages may get another length and place with the window; the one in view stays there.</summary>
    private void KeepPage(UIRect content)
    {
        var (size, view, start) = (MeasurePage(content), ((UIRect)content.Parent!).Rect.Size[_axis], FindStart(content));
        if (size <= 0)
            return;

        // The start also moves when pages are added: then scripts say where the content lies.
        if (_cellSize > 0 && (size, view) != (_cellSize, _viewSize))
            MovePages(content, start, (size + _spacing) / (_cellSize + _spacing));
        (_cellSize, _viewSize, _start, _offset) = (size, view, start, content.LocalPosition[_axis] - start);
    }

    private void MovePages(UIRect content, float start, float growth)
    {
        _initialPos = Move(_initialPos, _start);
        _lerp_target = Move(_lerp_target, _start);
        _lerpPos[_axis] = Move(_lerpPos[_axis], _start);

        // The content itself has followed the view's start already. A script that has moved it means the pages as they are now.
        var place = content.LocalPosition;
        if (MathF.Abs(place[_axis] - start - _offset) < Near)
            place[_axis] = Move(place[_axis], start);
        content.LocalPosition = place;

        float Move(float place, float from) => start + (place - from) * growth;
    }

    private float FindNextPage(int direction)
    {
        var pitch = _cellSize + _spacing;
        var next = _initialPos + pitch * direction;

        // The last page may rest nearer than a whole one.
        return _axis == 0 && direction > 0 ? _start + MathF.Floor((next - _start) / pitch + Slack) * pitch : next;
    }

    /// <summary>The scroll view would pull a page after the last one back for ever.</summary>
    private float KeepLastPage(UIRect content, float target)
    {
        var hidden = content.Rect.width - ((UIRect)content.Parent!).Rect.width;
        return hidden > 0 ? Math.Max(target, _start - hidden) : target;
    }
}
