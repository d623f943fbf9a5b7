/// <summary>Makes the scroll view on the same object stop at whole pages. Each swipe turns one page.</summary>
[LuaVisible]
public sealed class ScrollViewDrag : Component, IBeginDragHandler, IDragHandler, IEndDragHandler, IAnimationStep
{
    /// <summary>Minimum length of a swipe that turns the page, as a fraction of the page.</summary>
    private const float MinSwipeFraction = 0.4f;

    /// <summary>Distance at which the content snaps to its target, in UI units.</summary>
    private const float SnapDistance = 5;

    /// <summary>Tolerance for rounding errors, as a fraction of a page.</summary>
    private const float RoundingTolerance = 0.01f;

    /// <summary>Number of frames until new pages are laid out. The old pages may still exist until the end of the first frame.</summary>
    private const int LayoutDelayFrames = 2;

    private UIRect? _content;
    private int _axis = -1;
    private float _spacing;

    /// <summary>
    /// Lengths of a page, the view and the content in the previous frame. If one has changed, the page is positioned again.
    /// </summary>
    private (float Page, float View, float Content) _lastLengths;

    private int _visiblePageIndex;

    private float _requestedPos;

    /// <summary>Number of remaining frames in which the requested position determines the visible page.</summary>
    private int _requestFramesLeft;

    /// <summary>The content's position in the previous frame. Unlike a local position, it doesn't change with the window's size.</summary>
    private float _lastAnchoredPos = float.NaN;
    private float _swipeStartPos;

    /// <summary>The content's position when it isn't dragged and no animation is running.</summary>
    private float _restPos;
    private Vector3 _glideTarget;
    private bool _isGliding;
    private bool _isDragging;

    /// <summary>Never raised; kept for the scripts that add listeners.</summary>
    [Saved]
    public ScrollDragEvent onBeginDrag { get; set; } = new();

    /// <summary>Never raised; kept for the scripts that add listeners.</summary>
    [Saved]
    public ScrollDragEvent onDrag { get; set; } = new();

    /// <summary>Raised when a swipe ends, with the position to which the content scrolls.</summary>
    [Saved]
    public ScrollDragEvent onEndDrag { get; set; } = new();

    private bool IsMovementUnrestricted => GetComponent<ScrollView>() is { Movement: ScrollMovement.Unrestricted };

    /// <summary>Sets the content's position from which the next swipe starts.</summary>
    public void setInitialPosition(float pos)
    {
        _restPos = pos;

        // Redirect an animation that is still running.
        if (_isGliding && _content is { ChildCount: > 0 })
            _glideTarget[_axis] = ClampToPages(_content, pos);
        RequestPosition(pos);
    }

    public void OnBeginDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        _swipeStartPos = _restPos;
        (_isDragging, _isGliding) = (true, false);
    }

    public void OnDrag(PointerEvent eventData)
    {
    }

    public void OnEndDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0)
            return;

        Release();
        onEndDrag.Invoke(new Vector2(_glideTarget.X, _glideTarget.Y));
    }

    /// <summary>Runs after the scripts, but before the scroll view springs back.</summary>
    void IAnimationStep.AnimationStep(in FrameTime time)
    {
        if (_content == null || _axis < 0)
            return;

        // Check whether a script or the scroll view has moved the content. In the first frame, a position requested by a script takes
        // precedence.
        var isRequested = float.IsNaN(_lastAnchoredPos) && _requestFramesLeft > 0;
        var isMoved = !_isGliding && !_isDragging && !isRequested && _content.AnchoredPosition[_axis] != _lastAnchoredPos;
        var isUnexpected = isMoved && _content.LocalPosition[_axis] != _restPos;
        if (isMoved)
            setInitialPosition(_content.LocalPosition[_axis]);

        if (_content.ChildCount > 0)
            KeepPageInView(_content);
        else
            _lastLengths.Content = 0;       // the scroll view resets empty content, so the next pages need to be positioned again

        // A scrollbar may stop between two pages. The next swipe then starts at the nearest page.
        if (isUnexpected && _lastLengths is { Page: > 0, Content: > 0 })
            _restPos = GetCurrentPagePosition(_content);
        if (_isGliding)
            Glide(_content, time.DeltaTime);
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

        // Inertia and the mouse wheel would scroll off the page.
        (view!.Inertia, view.ScrollSensitivity) = (false, 0);
        _axis = group is HorizontalLayoutGroup ? 0 : 1;
        _spacing = group.Spacing;
        _swipeStartPos = _content!.LocalPosition[_axis];
    }

    protected override void OnDisabled()
    {
        // Disabled components don't receive the end of a drag.
        if (_isDragging)
            Release();
    }

    private void Glide(UIRect content, float deltaTime)
    {
        content.LocalPosition = Vector3.Lerp(content.LocalPosition, _glideTarget, Math.Min(1, deltaTime * 10));
        if (Vector3.Distance(content.LocalPosition, _glideTarget) >= SnapDistance)
            return;

        content.LocalPosition = _glideTarget;
        _isGliding = false;
        _swipeStartPos = _restPos;
    }

    private void Release()
    {
        _isDragging = false;
        if (_axis < 0 || _content == null || _content.ChildCount == 0)
            return;

        var distance = _content.LocalPosition[_axis] - _swipeStartPos;
        var target = _swipeStartPos;
        if (MathF.Abs(distance) > MinSwipeFraction * MeasureLengths(_content).Page)
            target = GetNextPagePosition(_content, distance > 0 ? 1 : -1);
        target = ClampToPages(_content, target);

        _restPos = target;
        _glideTarget = _content.LocalPosition;
        _glideTarget[_axis] = target;
        _isGliding = true;
        RequestPosition(target);
    }

    private void RequestPosition(float pos) => (_requestedPos, _requestFramesLeft) = (pos, LayoutDelayFrames);

    /// <summary>Keeps the same page in view when the pages' sizes change or other pages replace them.</summary>
    private void KeepPageInView(UIRect content)
    {
        // New pages have no size before their first layout.
        if (_requestFramesLeft > 0 || MeasureLengths(content) != _lastLengths)
            Layout.RebuildNow(content);
        var lengths = MeasureLengths(content);
        if (lengths.Page <= 0)
            return;

        if (_requestFramesLeft > 0)
        {
            _requestFramesLeft--;
            _visiblePageIndex = FindPageIndex(content, _requestedPos);
        }

        if (_lastLengths.Page > 0 && lengths != _lastLengths)
            ShowCurrentPage(content);
        _lastLengths = lengths;
    }

    private void ShowCurrentPage(UIRect content)
    {
        var pos = GetCurrentPagePosition(content);
        _swipeStartPos = _restPos = _glideTarget[_axis] = pos;
        if (_isGliding)
            return;

        var position = content.LocalPosition;
        position[_axis] = pos;
        content.LocalPosition = position;
    }

    /// <summary>Returns the content's position that shows the current page.</summary>
    private float GetCurrentPagePosition(UIRect content)
    {
        var distance = _visiblePageIndex * (MeasureLengths(content).Page + _spacing);
        return ClampToPages(content, GetFirstPagePosition(content) + (_axis == 0 ? -distance : distance));
    }

    private int FindPageIndex(UIRect content, float pos)
    {
        var (pageLength, viewLength, contentLength) = MeasureLengths(content);
        var distance = (pos - GetFirstPagePosition(content)) * (_axis == 0 ? -1 : 1);

        // The last step may be shorter than a page, because the content ends there.
        var isLast = contentLength > viewLength && distance > contentLength - viewLength - SnapDistance;
        return Math.Max(0, (int)MathF.Ceiling(distance / (pageLength + _spacing) - (isLast ? RoundingTolerance : 0.5f)));
    }

    private float GetNextPagePosition(UIRect content, int direction)
    {
        var pageDistance = MeasureLengths(content).Page + _spacing;
        var (next, start) = (_swipeStartPos + pageDistance * direction, GetFirstPagePosition(content));

        // The last step may be shorter than a page, because the content ends there.
        return _axis == 0 && direction > 0 ? start + MathF.Floor((next - start) / pageDistance + RoundingTolerance) * pageDistance : next;
    }

    /// <summary>
    /// Clamps a target to the range from the first to the last page. Otherwise, the scroll view would keep pulling the content back.
    /// </summary>
    private float ClampToPages(UIRect content, float target)
    {
        var (_, viewLength, contentLength) = MeasureLengths(content);
        var (start, hidden) = (GetFirstPagePosition(content), Math.Max(0, contentLength - viewLength));

        // An unrestricted scroll view doesn't pull its content back. Its content may also have no size, so the last page's position is
        // unknown.
        if (IsMovementUnrestricted && (_axis == 1 || hidden == 0))
            return _axis == 0 ? Math.Min(target, start) : target;
        return _axis == 0 ? Math.Clamp(target, start - hidden, start) : Math.Clamp(target, start, start + hidden);
    }

    /// <summary>
    /// Returns the content's position that shows the first page. The position isn't 0 if the view's pivot isn't in its corner.
    /// </summary>
    private float GetFirstPagePosition(UIRect content)
    {
        var (view, rect) = (((UIRect)content.Parent!).Rect, content.Rect);

        // Content that is smaller than the scroll view is aligned by its own pivot.
        var unused = IsMovementUnrestricted ? 0 : Math.Max(0, view.Size[_axis] - rect.Size[_axis]);
        return _axis == 0 ? view.x - rect.x + unused * content.Pivot.X : view.YMax - rect.YMax - unused * (1 - content.Pivot.Y);
    }

    private (float Page, float View, float Content) MeasureLengths(UIRect content) =>
        (((UIRect)content.GetChild(0)).Rect.Size[_axis], ((UIRect)content.Parent!).Rect.Size[_axis], content.Rect.Size[_axis]);
}

/// <summary>Listeners receive the position to which the pages scroll.</summary>
[LuaVisible]
public sealed class ScrollDragEvent : ListenerList<Vector2>;
