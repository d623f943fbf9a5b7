/// <summary>Shows any number of pages side by side with three reused objects. The pages can wrap around and turn automatically.</summary>
[LuaVisible]
public sealed partial class UHorizontalPageScroll : Component, IBeginDragHandler, IDragHandler, IEndDragHandler, IStep
{
    private const int MaxRecentPages = 2;

    /// <summary>Called with the current page, starting at 1, and the number of pages.</summary>
    public CurPageDelegate? SetCurrentPage;

    /// <summary>Called to fill one of the reused objects with a page's content.</summary>
    public NextPageDelegate? SetNextPage;

    /// <summary>Parent of the page indicators: one toggle for each page.</summary>
    public SceneObject? Pagination;

    public SceneObject? NextButton;
    public SceneObject? PrevButton;

    /// <summary>From left to right. The middle one shows the current page.</summary>
    private readonly UIRect[] _pageObjects = new UIRect[3];

    /// <summary>Number of the page that each object shows, or 0.</summary>
    private readonly int[] _shownPageNumbers = new int[3];

    /// <summary>
    /// Initial positions of the objects, relative to the content's edges because its size may change. Saved so that copies start there,
    /// too.
    /// </summary>
    [Saved]
    private Vector2[] _positions = [];

    [Saved]
    private float _contentStartX;

    /// <summary>The pages requested last, which may still be shown.</summary>
    private readonly List<int> _recentPageNumbers = [];
    private ScrollView? _scrollView;
    private UIRect _content = null!;
    private float _pageDistance;
    private bool _isCircular = true;
    private int _pageCount = 1;
    private int _curPage = 1;

    /// <param name="circle">Whether the first page follows the last one.</param>
    /// <param name="time">
    /// Interval between automatic page turns, in frames of 1/60 second. If less than 1, pages don't turn automatically.
    /// </param>
    public void InitProperties(bool circle, int time)
    {
        _isCircular = circle;
        _turnsPagesAutomatically = time >= 1;
        if (_turnsPagesAutomatically)
            _framesPerPageTurn = time;
        if (_scrollView == null || _recentPageNumbers.Count == 0)
            return;     // no page has been shown yet

        // Scripts may repeat their settings more often than the pages turn.
        if (!_isPageTimerRunning)
            RestartPageTimer();
        ShowButtonByCurPage();
    }

    /// <summary>Restarts at page <paramref name="curPage"/> of <paramref name="pageNum"/>.</summary>
    public void ResetPage(int curPage, int pageNum)
    {
        Prepare();
        if (_scrollView == null)
            return;

        _isGliding = _isDragging = _isHeldAtEnd = false;
        _pageTurnDirection = 1;
        _recentPageNumbers.Clear();
        Array.Clear(_shownPageNumbers);
        MoveToStart();
        _pageCount = pageNum;
        SetPage(curPage);
        _moveDirection = 0;
        RequestPage(_curPage);
        ShowPageIndicators();
        _scrollView.Horizontal = _pageCount != 1;
        RestartPageTimer();
        ShowButtonByCurPage();
    }

    /// <summary>The object that shows the current page.</summary>
    public Transform GetCurPageTrans() => _pageObjects[1];

    /// <summary>Shows only the buttons that lead to another page.</summary>
    public void ShowButtonByCurPage()
    {
        if (NextButton == null || PrevButton == null)
            return;

        var isUsed = _pageCount >= 2 && !_turnsPagesAutomatically;
        PrevButton.SetActive(isUsed && (_isCircular || _curPage != 1));
        NextButton.SetActive(isUsed && (_isCircular || _curPage != _pageCount));
    }

    protected override void OnCreated() => Prepare();

    protected override void OnStart()
    {
        AddClickListener(NextButton, NextScreen);
        AddClickListener(PrevButton, PreviousScreen);
    }

    /// <summary>Initializes the pages. Called early if a script sets a page before the object is first activated.</summary>
    private void Prepare()
    {
        if (_scrollView != null)
            return;

        _scrollView = GetComponent<ScrollView>();
        if (_scrollView == null || _scrollView.Content == null)
            return;

        // Inertia and the mouse wheel would scroll off the page.
        (_scrollView.Movement, _scrollView.Inertia, _scrollView.ScrollSensitivity) = (ScrollMovement.Unrestricted, false, 0);
        _content = _scrollView.Content;
        var group = _content.GetComponent<GridLayoutGroup>();
        if (group != null)
        {
            if (group.Enabled)
                GameConsole.Error("必须关掉Content挂载的GridLayoutGroup!");
            _pageDistance = group.CellSize.X + group.Spacing.X;
        }

        for (var i = 0; i < _pageObjects.Length; i++)
            _pageObjects[i] = (UIRect)_content.GetChild(i);
        if (_positions.Length == 0)
            (_contentStartX, _positions) = (ContentX - _pageDistance, Array.ConvertAll(_pageObjects, static page => page.AnchoredPosition));
        ContentX = _restPos = _contentStartX;
    }

    /// <summary>Moves the content and its pages back to their initial positions. The current page stays in view.</summary>
    private void MoveToStart()
    {
        ContentX = _restPos = _contentStartX;
        for (var i = 0; i < _pageObjects.Length; i++)
            _pageObjects[i].AnchoredPosition = _positions[i];
    }

    private static void AddClickListener(SceneObject? button, Action listener)
    {
        if (button != null && button.GetComponent<Button>() is Button control)
            control.OnClick.AddListener(listener);
    }

    private int WrapPageNumber(int page) => page < 1 ? _pageCount : page > _pageCount ? 1 : page;

    private void SetPage(int page)
    {
        _curPage = WrapPageNumber(page);
        for (var i = 0; Pagination != null && i < _pageCount && i < Pagination.Transform.ChildCount; i++)
        {
            if (Pagination.Transform.GetChild(i).GetComponent<Toggle>() is Toggle bullet)
                bullet.IsOn = i + 1 == _curPage;
        }

        SetCurrentPage?.Invoke(_curPage, _pageCount);
        ShowButtonByCurPage();
    }

    private void ShowPageIndicators()
    {
        if (Pagination == null)
            return;

        var bullets = Pagination.Transform;
        Pagination.SetActive(bullets.ChildCount >= _pageCount);
        for (var i = 0; i < bullets.ChildCount; i++)
            bullets.GetChild(i).SceneObject.SetActive(i < _pageCount);
    }

    /// <summary>Requests the page for the object that comes into view, unless the object already shows it.</summary>
    private void RequestPage(int page)
    {
        page = WrapPageNumber(page);
        var index = 1 - _moveDirection;
        var isKnown = _recentPageNumbers.Contains(page);
        // If only two pages wrap around, the same page is on both sides of the current one, so check the object, too.
        if (isKnown && _shownPageNumbers[index] == page)
            return;

        if (!isKnown)
        {
            if (_recentPageNumbers.Count >= MaxRecentPages
                && _recentPageNumbers.FindLastIndex(recent => recent != _curPage) is >= 0 and var replaced)
                _recentPageNumbers.RemoveAt(replaced);
            _recentPageNumbers.Add(page);
        }

        _shownPageNumbers[index] = page;
        SetNextPage?.Invoke(page, _pageObjects[index]);
    }

    [LuaVisible]
    public delegate void CurPageDelegate(int curPage, int pageNum);

    [LuaVisible]
    public delegate void NextPageDelegate(int page, Transform trans);
}
