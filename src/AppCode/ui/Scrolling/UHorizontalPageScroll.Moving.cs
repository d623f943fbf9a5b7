// Turns the pages: by swipes, by buttons and automatically.
public sealed partial class UHorizontalPageScroll
{
    /// <summary>Swipes and automatic page turns are timed in frames of 1/60 second.</summary>
    private const float FramesPerSecond = 60;

    /// <summary>Longest duration of a fast swipe, which turns the page even if it doesn't cross the whole view.</summary>
    private const float MaxFastSwipeFrames = 30;

    /// <summary>In UI units.</summary>
    private const float MinFastSwipeDistance = 100;

    /// <summary>Distance at which the content snaps to its target, in UI units.</summary>
    private const float SnapDistance = 5;

    /// <summary>In UI units. Farther from the start, rounding errors would add up until the pages are out of place.</summary>
    private const float MaxDistanceFromStart = 1 << 16;

    /// <summary>The content's position that shows the current page.</summary>
    private float _restPos;
    private float _targetPos;
    private bool _isGliding;
    private bool _isDragging;

    /// <summary>Whether a drag has tried to go past the first or last page. The content then stays in place until the release.</summary>
    private bool _isHeldAtEnd;

    /// <summary>-1 towards the next page, 1 towards the previous one.</summary>
    private int _moveDirection;

    private float _swipeDurationFrames;
    private bool _turnsPagesAutomatically;
    private bool _isPageTimerRunning;
    private float _waitedFrames;
    private int _framesPerPageTurn = 60;

    /// <summary>1 towards the last page, -1 towards the first.</summary>
    private int _pageTurnDirection = 1;

    /// <summary>The content's anchored position, which remains valid when the view's size changes.</summary>
    private float ContentX
    {
        get => _content.AnchoredPosition.X;
        set => _content.AnchoredPosition = _content.AnchoredPosition with { X = value };
    }

    public void NextScreen()
    {
        if (_isGliding || _isDragging || (!_isCircular && _curPage == _pageCount))
            return;

        NextScreenCommand();
        RequestNeighborPage(-1);
    }

    public void PreviousScreen()
    {
        if (_isGliding || _isDragging || (!_isCircular && _curPage == 1))
            return;

        PrevScreenCommand();
        RequestNeighborPage(1);
    }

    /// <summary>Turns to the next page without filling it, even during a drag or on the last page.</summary>
    public void NextScreenCommand() => GlideTo(_restPos - _pageDistance);

    /// <summary>Turns to the previous page without filling it, even during a drag or on the first page.</summary>
    public void PrevScreenCommand() => GlideTo(_restPos + _pageDistance);

    /// <summary>Returns the target position after a slow drag, which is always the start position.</summary>
    public float FindClosestFrom(float curPos, float startPos)
    {
        if (MathF.Abs(curPos - startPos) >= _pageDistance)
            GameConsole.Error("步伐太大，不属于插值范围");
        return startPos;
    }

    public void OnBeginDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0 || _scrollView == null)
            return;

        (_isDragging, _isGliding, _isPageTimerRunning) = (true, false, false);
        (_swipeDurationFrames, _waitedFrames) = (0, 0);
    }

    public void OnDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0 || _scrollView == null)
            return;

        // A script may have reset the page, which ends the drag, so start a new one from that page.
        if (!_isDragging)
        {
            ContentX = _restPos;
            _scrollView.OnBeginDrag(eventData);
            OnBeginDrag(eventData);
        }

        if (_isHeldAtEnd || IsPastEnd())
        {
            _isHeldAtEnd = true;
            ContentX = _restPos;
            return;
        }

        if (ContentX != _restPos)
            RequestNeighborPage(ContentX > _restPos ? 1 : -1);
        TurnPageIfReached();
    }

    public void OnEndDrag(PointerEvent eventData)
    {
        if (eventData.Button == 0 && _isDragging)
            Release();
    }

    void IStep.Step(in FrameTime time)
    {
        if (_scrollView == null)
            return;

        if (_isGliding)
            Glide(time.DeltaTime);
        if (_isDragging)
            _swipeDurationFrames += time.UnscaledDeltaTime * FramesPerSecond;
        if (!_turnsPagesAutomatically || !_isPageTimerRunning)
            return;

        _waitedFrames += time.UnscaledDeltaTime * FramesPerSecond;
        if (_waitedFrames < _framesPerPageTurn)
            return;

        _waitedFrames = 0;
        TurnPageAutomatically();
    }

    protected override void OnDisabled()
    {
        // Disabled components don't receive the end of a drag.
        if (_isDragging)
            Release();
    }

    private void Release()
    {
        _isDragging = false;
        if (!_scrollView!.Horizontal || _isHeldAtEnd)
        {
            ContentX = _restPos;
            if (_isHeldAtEnd)
            {
                _isHeldAtEnd = false;
                RestartPageTimer();
            }

            return;
        }

        var distance = ContentX - _restPos;
        if (_swipeDurationFrames > MaxFastSwipeFrames)
            GlideTo(FindClosestFrom(ContentX, _restPos));
        else if (MathF.Abs(distance) > MinFastSwipeDistance)
            GlideTo(_restPos + MathF.CopySign(_pageDistance, distance));
        else
            GlideTo(_restPos);
    }

    /// <summary>Stores the direction of a movement, and requests the page that it brings into view.</summary>
    private void RequestNeighborPage(int direction)
    {
        _moveDirection = direction;
        RequestPage(_curPage - direction);
    }

    private bool IsPastEnd() =>
        !_isCircular && _scrollView!.Horizontal
        && ((_curPage == 1 && ContentX > _restPos) || (_curPage == _pageCount && ContentX < _restPos));

    private void GlideTo(float position) => (_isGliding, _targetPos) = (true, position);

    private void Glide(float deltaTime)
    {
        ContentX = float.Lerp(ContentX, _targetPos, Math.Min(1, deltaTime * 10));
        if (MathF.Abs(ContentX - _targetPos) >= SnapDistance)
            return;

        ContentX = _targetPos;
        _isGliding = false;
        TurnPageIfReached();
        _restPos = ContentX;
        if (!_isGliding && !_isDragging && MathF.Abs(_restPos - _contentStartX) > MaxDistanceFromStart)
            MoveToStart();
        RestartPageTimer();
    }

    /// <summary>When a neighboring page fills the view, makes it current and moves the farthest object to the opposite end.</summary>
    private void TurnPageIfReached()
    {
        var distance = ContentX - _restPos;
        if (MathF.Abs(distance) < _pageDistance - 1)
            return;

        var isBack = distance > 0;
        ContentX = _restPos + (isBack ? _pageDistance : -_pageDistance);
        var (moved, page) = isBack ? (_pageObjects[2], _shownPageNumbers[2]) : (_pageObjects[0], _shownPageNumbers[0]);
        moved.LocalPosition += new Vector3(_pageObjects.Length * (isBack ? -_pageDistance : _pageDistance), 0, 0);
        if (isBack)
        {
            (_pageObjects[2], _pageObjects[1], _pageObjects[0]) = (_pageObjects[1], _pageObjects[0], moved);
            (_shownPageNumbers[2], _shownPageNumbers[1], _shownPageNumbers[0]) = (_shownPageNumbers[1], _shownPageNumbers[0], page);
        }
        else
        {
            (_pageObjects[0], _pageObjects[1], _pageObjects[2]) = (_pageObjects[1], _pageObjects[2], moved);
            (_shownPageNumbers[0], _shownPageNumbers[1], _shownPageNumbers[2]) = (_shownPageNumbers[1], _shownPageNumbers[2], page);
        }

        _restPos = ContentX;
        SetPage(isBack ? _curPage - 1 : _curPage + 1);
    }

    private void RestartPageTimer()
    {
        _waitedFrames = 0;
        _isPageTimerRunning = _turnsPagesAutomatically && _scrollView!.Horizontal;
    }

    /// <summary>Turns the page automatically. If the pages don't wrap around, the direction is reversed at both ends.</summary>
    private void TurnPageAutomatically()
    {
        if (!_isCircular && (_pageTurnDirection > 0 ? _curPage >= _pageCount : _curPage <= 1))
            _pageTurnDirection = -_pageTurnDirection;
        if (_isCircular || _pageTurnDirection > 0)
            NextScreen();
        else
            PreviousScreen();
    }
}
