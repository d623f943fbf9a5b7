/// <summary>Lets the scroll view on the same object rest at whole pages: each swipe turns one.</summary>
[LuaVisible]
public sealed class ScrollViewDrag : Component, IBeginDragHandler, IDragHandler, IEndDragHandler, IAnimationStep
{
    /// <summary>The part of a page that a swipe has to move to turn it.</summary>
    private const float LeastSwipe = 0.4f;

    /// <summary>Units from its place at which a page is there.</summary>
    private const float Near = 5;

    /// <summary>The part of a page that rounding may cost.</summary>
    private const float Slack = 0.01f;

    /// <summary>Frames until new pages have their places: the old ones may go only at the end of the first.</summary>
    private const int LayoutFrames = 2;

    private UIRect? _content;
    private int _axis = -1;
    private float _spacing;

    /// <summary>Lengths in the last frame; when one changes, so do the places of the pages.</summary>
    private (float Page, float View, float Content) _lengths;

    /// <summary>The page in view, from 0.</summary>
    private int _page;

    /// <summary>Where the content was put last, and for how many frames more that tells the page.</summary>
    private float _chosenPos;
    private int _choiceFrames;

    /// <summary>Unlike the local place, this one stays when the window changes.</summary>
    private float _lastAnchoredPos = float.NaN;
    private float _swipeStart;
    private float _restPos;
    private Vector3 _glideTarget;
    private bool _isGliding;
    private bool _isDragged;

    [Saved]
    public ScrollDragEvent onBeginDrag { get; set; } = new();

    [Saved]
    public ScrollDragEvent onDrag { get; set; } = new();

    /// <summary>Told where the content glides to.</summary>
    [Saved]
    public ScrollDragEvent onEndDrag { get; set; } = new();

    private bool IsFree => GetComponent<ScrollView>() is { Movement: ScrollMovement.Unrestricted };

    /// <summary>Where the content is when the next swipe begins.</summary>
    public void setInitialPosition(float pos)
    {
        _restPos = pos;

        // A glide that still runs leads there, too.
        if (_isGliding && _content is { ChildCount: > 0 })
            _glideTarget[_axis] = KeepPages(_content, pos);
        Choose(pos);
    }

    public void OnBeginDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        _swipeStart = _restPos;
        (_isDragged, _isGliding) = (true, false);
    }

    public void OnDrag(PointerEvent eventData)
    {
    }

    public void OnEndDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        ChoosePage();
        onEndDrag.Invoke(new Vector2(_glideTarget.X, _glideTarget.Y));
    }

    /// <summary>Comes after the scripts, and before the scroll view pulls back what lies past its end.</summary>
    void IAnimationStep.AnimationStep(in FrameTime time)
    {
        if (_content == null || _axis < 0)
            return;

        // A script has moved it, or the view. What a script has told before the first frame goes before that.
        var isTold = float.IsNaN(_lastAnchoredPos) && _choiceFrames > 0;
        var isMoved = !_isGliding && !_isDragged && !isTold && _content.AnchoredPosition[_axis] != _lastAnchoredPos;
        var isUntold = isMoved && _content.LocalPosition[_axis] != _restPos;
        if (isMoved)
            setInitialPosition(_content.LocalPosition[_axis]);

        if (_content.ChildCount > 0)
            KeepPage(_content);
        else
            _lengths.Content = 0;       // the view pulls it back, so the next pages are placed anew

        // A scrollbar may leave it between two pages. The next swipe counts from the nearer one.
        if (isUntold && _lengths is { Page: > 0, Content: > 0 })
            _restPos = FindPlace(_content);
        if (_isGliding)
            Glide(_content, time.Delta);
        _lastAnchoredPos = _content.AnchoredPosition[_axis];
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

        // A swipe that goes on by itself would leave its page, and so would the wheel.
        (view!.Inertia, view.ScrollSensitivity) = (false, 0);
        _axis = group is HorizontalLayoutGroup ? 0 : 1;
        _spacing = group.Spacing;
        _swipeStart = _content!.LocalPosition[_axis];
    }

    protected override void OnDisabled()
    {
        // The end of a drag is not told to what is hidden.
        if (_isDragged)
            ChoosePage();
    }

    private void Glide(UIRect content, float delta)
    {
        content.LocalPosition = Vector3.Lerp(content.LocalPosition, _glideTarget, Math.Min(1, delta * 10));
        if (Vector3.Distance(content.LocalPosition, _glideTarget) >= Near)
            return;

        content.LocalPosition = _glideTarget;
        _isGliding = false;
        _swipeStart = _restPos;
    }

    private void ChoosePage()
    {
        _isDragged = false;
        if (_axis < 0 || _content == null || _content.ChildCount == 0)
            return;

        var way = _content.LocalPosition[_axis] - _swipeStart;
        var target = _swipeStart;
        if (MathF.Abs(way) > LeastSwipe * Measure(_content).Page)
            target = FindNextPage(_content, way > 0 ? 1 : -1);
        target = KeepPages(_content, target);

        _restPos = target;
        _glideTarget = _content.LocalPosition;
        _glideTarget[_axis] = target;
        _isGliding = true;
        Choose(target);
    }

    private void Choose(float place) => (_chosenPos, _choiceFrames) = (place, LayoutFrames);

    /// <summary>The page in view stays there when pages get another length, or others come in their place.</summary>
    private void KeepPage(UIRect content)
    {
        // New pages have no length yet.
        if (_choiceFrames > 0 || Measure(content) != _lengths)
            Layout.RebuildNow(content);
        var lengths = Measure(content);
        if (lengths.Page <= 0)
            return;

        if (_choiceFrames > 0)
        {
            _choiceFrames--;
            _page = FindPage(content, _chosenPos);
        }

        if (_lengths.Page > 0 && lengths != _lengths)
            ShowPage(content);
        _lengths = lengths;
    }

    private void ShowPage(UIRect content)
    {
        var place = FindPlace(content);
        _swipeStart = _restPos = _glideTarget[_axis] = place;
        if (_isGliding)
            return;

        var position = content.LocalPosition;
        position[_axis] = place;
        content.LocalPosition = position;
    }

    /// <summary>Where the content lies while the present page is in view.</summary>
    private float FindPlace(UIRect content)
    {
        var way = _page * (Measure(content).Page + _spacing);
        return KeepPages(content, FindStart(content) + (_axis == 0 ? -way : way));
    }

    private int FindPage(UIRect content, float place)
    {
        var (page, view, all) = Measure(content);
        var way = (place - FindStart(content)) * (_axis == 0 ? -1 : 1);

        // The last page may rest nearer than a whole one.
        var isLast = all > view && way > all - view - Near;
        return Math.Max(0, (int)MathF.Ceiling(way / (page + _spacing) - (isLast ? Slack : 0.5f)));
    }

    private float FindNextPage(UIRect content, int direction)
    {
        var pitch = Measure(content).Page + _spacing;
        var (next, start) = (_swipeStart + pitch * direction, FindStart(content));

        // The last page may rest nearer than a whole one.
        return _axis == 0 && direction > 0 ? start + MathF.Floor((next - start) / pitch + Slack) * pitch : next;
    }

    /// <summary>The scroll view would pull back for ever what lies before the first page or after the last one.</summary>
    private float KeepPages(UIRect content, float target)
    {
        var (_, view, all) = Measure(content);
        var (start, hidden) = (FindStart(content), Math.Max(0, all - view));

        // Nothing pulls content that moves freely, and it may have no length of its own.
        if (IsFree && (_axis == 1 || hidden == 0))
            return _axis == 0 ? Math.Min(target, start) : target;
        return _axis == 0 ? Math.Clamp(target, start - hidden, start) : Math.Clamp(target, start, start + hidden);
    }

    /// <summary>Where the content lies while its first page is in view; other than 0 where the view's origin is not its corner.</summary>
    private float FindStart(UIRect content)
    {
        var (view, own) = (((UIRect)content.Parent!).Rect, content.Rect);

        // The view lets content that is smaller than itself lie by its pivot.
        var room = IsFree ? 0 : Math.Max(0, view.Size[_axis] - own.Size[_axis]);
        return _axis == 0 ? view.x - own.x + room * content.Pivot.X : view.YMax - own.YMax - room * (1 - content.Pivot.Y);
    }

    private (float Page, float View, float Content) Measure(UIRect content) =>
        (((UIRect)content.GetChild(0)).Rect.Size[_axis], ((UIRect)content.Parent!).Rect.Size[_axis], content.Rect.Size[_axis]);
}
