public sealed partial class UHorizontalPageScroll
{
    /// <summary>A sixtieth of a second, in which swipes and automatic turns are measured.</summary>
    private const float FramesPerSecond = 60;

    /// <summary>The longest swipe that turns a page before it has crossed the view, in sixtieths of a second.</summary>
    private const float FastSwipeFrames = 30;

    /// <summary>The least way of such a swipe.</summary>
    private const float FastSwipeWay = 100;

    /// <summary>Units from its place at which a page is there.</summary>
    private const float Near = 5;

    private float _startPos;
    private float _targetPos;
    private bool _isGliding;
    private bool _isDragging;

    /// <summary>Whether a drag past the first or last page is held.</summary>
    private bool _isLock;

    /// <summary>-1 towards the next page, 1 towards the one before.</summary>
    private int _swipeState;

    private float _fastSwipeCounter;
    private bool _turnsByItself;
    private bool _selfPageTimer;
    private float _selfPageCounter;
    private int _selfPageTime = 60;
    private int _pageDir = 1;

    /// <summary>Seen from the view's edge, so that it holds when the view gets another size.</summary>
    private float ContentX
    {
        get => _screensContainer.AnchoredPosition.X;
        set => _screensContainer.AnchoredPosition = _screensContainer.AnchoredPosition with { X = value };
    }

    public void NextScreen()
    {
        if (_isGliding || _isDragging || (!_isCircular && _curPage == _pageCount))
            return;

        Announce(-1);
        NextScreenCommand();
    }

    public void PreviousScreen()
    {
        if (_isGliding || _isDragging || (!_isCircular && _curPage == 1))
            return;

        Announce(1);
        PrevScreenCommand();
    }

    /// <summary>Turns the page whatever is there.</summary>
    public void NextScreenCommand() => GlideTo(_startPos - _cellX);

    /// <summary>Turns back whatever is there.</summary>
    public void PrevScreenCommand() => GlideTo(_startPos + _cellX);

    /// <summary>The place to go back to after a slow drag.</summary>
    public float FindClosestFrom(float curPos, float startPos)
    {
        if (MathF.Abs(curPos - startPos) >= _cellX)
            GameConsole.Error("步伐太大，不属于插值范围");
        return startPos;
    }

    public void OnBeginDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0 || _scrollRect == null)
            return;

        (_isDragging, _isGliding, _selfPageTimer) = (true, false, false);
        (_fastSwipeCounter, _selfPageCounter) = (0, 0);
    }

    public void OnDrag(PointerEvent eventData)
    {
        if (eventData.Button != 0 || !_isDragging)
            return;

        if (_isLock || IsPastEnd())
        {
            _isLock = true;
            ContentX = _startPos;
            return;
        }

        if (ContentX != _startPos)
            Announce(ContentX > _startPos ? 1 : -1);
        TurnPage();
    }

    public void OnEndDrag(PointerEvent eventData)
    {
        if (eventData.Button == 0 && _isDragging)
            Release();
    }

    void IStep.Step(in FrameTime time)
    {
        if (_scrollRect == null)
            return;

        if (_isGliding)
            Glide(time.Delta);
        if (_isDragging)
            _fastSwipeCounter += time.UnscaledDelta * FramesPerSecond;
        if (!_turnsByItself || !_selfPageTimer)
            return;

        _selfPageCounter += time.UnscaledDelta * FramesPerSecond;
        if (_selfPageCounter < _selfPageTime)
            return;

        _selfPageCounter = 0;
        TurnByItself();
    }

    protected override void OnDisabled()
    {
        // The end of a drag is not told to what is hidden.
        if (_isDragging)
            Release();
    }

    private void Release()
    {
        _isDragging = false;
        if (!_scrollRect!.Horizontal || _isLock)
        {
            ContentX = _startPos;
            if (_isLock)
            {
                _isLock = false;
                RestartTurning();
            }

            return;
        }

        var way = ContentX - _startPos;
        if (_fastSwipeCounter > FastSwipeFrames)
            GlideTo(FindClosestFrom(ContentX, _startPos));
        else if (MathF.Abs(way) > FastSwipeWay)
            GlideTo(_startPos + MathF.CopySign(_cellX, way));
        else
            GlideTo(_startPos);
    }

    /// <summary>Notes the direction of a movement and has the page filled that it brings into view.</summary>
    private void Announce(int direction)
    {
        _swipeState = direction;
        Request(_curPage - direction);
    }

    private bool IsPastEnd() =>
        !_isCircular && _scrollRect!.Horizontal
        && ((_curPage == 1 && ContentX > _startPos) || (_curPage == _pageCount && ContentX < _startPos));

    private void GlideTo(float position) => (_isGliding, _targetPos) = (true, position);

    private void Glide(float delta)
    {
        ContentX = float.Lerp(ContentX, _targetPos, Math.Min(1, delta * 10));
        if (MathF.Abs(ContentX - _targetPos) >= Near)
            return;

        ContentX = _targetPos;
        _isGliding = false;
        TurnPage();
        _startPos = ContentX;
        RestartTurning();
    }

    /// <summary>Makes the neighbour the current page once it fills the view, and moves the far object to the other side.</summary>
    private void TurnPage()
    {
        var way = ContentX - _startPos;
        if (MathF.Abs(way) < _cellX - 1)
            return;

        var back = way > 0;
        ContentX = _startPos + (back ? _cellX : -_cellX);
        var (moved, page) = back ? (_pages[2], _filled[2]) : (_pages[0], _filled[0]);
        moved.LocalPosition += new Vector3(back ? -3 * _cellX : 3 * _cellX, 0, 0);
        if (back)
        {
            (_pages[2], _pages[1], _pages[0]) = (_pages[1], _pages[0], moved);
            (_filled[2], _filled[1], _filled[0]) = (_filled[1], _filled[0], page);
        }
        else
        {
            (_pages[0], _pages[1], _pages[2]) = (_pages[1], _pages[2], moved);
            (_filled[0], _filled[1], _filled[2]) = (_filled[1], _filled[2], page);
        }

        _startPos = ContentX;
        SetPage(back ? _curPage - 1 : _curPage + 1);
    }

    private void RestartTurning()
    {
        _selfPageCounter = 0;
        _selfPageTimer = _turnsByItself && _scrollRect!.Horizontal;
    }

    /// <summary>Without a circle, the pages turn to the last one and back.</summary>
    private void TurnByItself()
    {
        if (!_isCircular && (_pageDir > 0 ? _curPage >= _pageCount : _curPage <= 1))
            _pageDir = -_pageDir;
        if (_isCircular || _pageDir > 0)
            NextScreen();
        else
            PreviousScreen();
    }
}
