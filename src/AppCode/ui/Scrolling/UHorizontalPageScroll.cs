/// <summary>Any number of pages, side by side, out of three objects; pages can run in a circle and turn by themselves.</summary>
[LuaVisible]
public sealed partial class UHorizontalPageScroll : Component, IBeginDragHandler, IDragHandler, IEndDragHandler, IStep
{
    /// <summary>Told the current page, from 1, and the number of pages.</summary>
    public CurPageDelegate? SetCurrentPage;

    /// <summary>Fills an object with a page.</summary>
    public NextPageDelegate? SetNextPage;

    /// <summary>The parent of the bullets, toggles of which each stands for a page.</summary>
    public SceneObject? Pagination;

    public SceneObject? NextButton;
    public SceneObject? PrevButton;

    /// <summary>The objects from left to right; the middle one is the current page.</summary>
    private readonly UIRect[] _pages = new UIRect[3];

    /// <summary>Which page each object was filled with; 0 for none.</summary>
    private readonly int[] _filled = new int[3];

    /// <summary>Where the objects are at first, seen from the content's edges: it may get another size. Copies begin there, too.</summary>
    [Saved]
    private Vector2[] _positions = [];

    [Saved]
    private float _contentStart;

    private readonly List<int> _recentPages = [];
    private ScrollView? _scrollView;
    private UIRect _content = null!;
    private float _pageStep;
    private bool _isCircular = true;
    private int _pageCount = 1;
    private int _curPage = 1;

    [LuaVisible]
    public delegate void CurPageDelegate(int curPage, int pageNum);

    [LuaVisible]
    public delegate void NextPageDelegate(int page, Transform trans);

    /// <param name="circle">Whether the first page follows the last one.</param>
    /// <param name="time">Sixtieths of a second between automatic turns; less than 1 for none.</param>
    public void InitProperties(bool circle, int time)
    {
        _isCircular = circle;
        _turnsByItself = time >= 1;
        if (_turnsByItself)
            _framesPerTurn = time;
    }

    /// <summary>Starts anew at a page.</summary>
    public void ResetPage(int curPage, int pageNum)
    {
        Prepare();
        if (_scrollView == null)
            return;

        _isGliding = _isDragging = _isHeldAtEnd = false;
        _turnDirection = 1;
        _recentPages.Clear();
        Array.Clear(_filled);
        ContentX = _contentStart;
        for (var i = 0; i < _pages.Length; i++)
            _pages[i].AnchoredPosition = _positions[i];

        _restPos = _contentStart;
        _pageCount = pageNum;
        SetPage(curPage);
        _moveDirection = 0;
        Request(_curPage);
        ShowBullets();
        _scrollView.Horizontal = _pageCount != 1;
        RestartTurning();
        ShowButtonByCurPage();
    }

    /// <summary>The object that shows the current page.</summary>
    public Transform GetCurPageTrans() => _pages[1];

    /// <summary>Shows the buttons that lead somewhere.</summary>
    public void ShowButtonByCurPage()
    {
        if (NextButton == null || PrevButton == null)
            return;

        var isUsed = _pageCount >= 2 && !_turnsByItself;
        PrevButton.SetActive(isUsed && (_isCircular || _curPage != 1));
        NextButton.SetActive(isUsed && (_isCircular || _curPage != _pageCount));
    }

    protected override void OnCreated() => Prepare();

    protected override void OnStart()
    {
        Listen(NextButton, NextScreen);
        Listen(PrevButton, PreviousScreen);
    }

    /// <summary>Scripts may choose a page before the component is first shown.</summary>
    private void Prepare()
    {
        if (_scrollView != null)
            return;

        _scrollView = GetComponent<ScrollView>();
        if (_scrollView == null || _scrollView.Content == null)
            return;

        // A swipe that goes on by itself would leave its page, and so would the wheel.
        (_scrollView.Movement, _scrollView.Inertia, _scrollView.ScrollSensitivity) = (ScrollMovement.Unrestricted, false, 0);
        _content = _scrollView.Content;
        var group = _content.GetComponent<GridLayoutGroup>();
        if (group != null)
        {
            if (group.Enabled)
                GameConsole.Error("必须关掉Content挂载的GridLayoutGroup!");
            _pageStep = group.CellSize.X + group.Spacing.X;
        }

        for (var i = 0; i < _pages.Length; i++)
            _pages[i] = (UIRect)_content.GetChild(i);
        if (_positions.Length == 0)
            (_contentStart, _positions) = (ContentX - _pageStep, Array.ConvertAll(_pages, static page => page.AnchoredPosition));
        ContentX = _restPos = _contentStart;
    }

    private static void Listen(SceneObject? button, Action listener)
    {
        if (button != null && button.GetComponent<Button>() is Button control)
            control.OnClick.AddListener(listener);
    }

    private int Wrap(int page) => page < 1 ? _pageCount : page > _pageCount ? 1 : page;

    private void SetPage(int page)
    {
        _curPage = Wrap(page);
        for (var i = 0; Pagination != null && i < _pageCount && i < Pagination.Transform.ChildCount; i++)
        {
            if (Pagination.Transform.GetChild(i).GetComponent<Toggle>() is Toggle bullet)
                bullet.IsOn = i + 1 == _curPage;
        }

        SetCurrentPage?.Invoke(_curPage, _pageCount);
        ShowButtonByCurPage();
    }

    private void ShowBullets()
    {
        if (Pagination == null)
            return;

        var bullets = Pagination.Transform;
        Pagination.SetActive(bullets.ChildCount >= _pageCount);
        for (var i = 0; i < bullets.ChildCount; i++)
            bullets.GetChild(i).SceneObject.SetActive(i < _pageCount);
    }

    /// <summary>Lets the object on the side that comes into view be filled, unless it shows the page already.</summary>
    private void Request(int page)
    {
        const int Remembered = 2;

        page = Wrap(page);
        var place = 1 - _moveDirection;
        var isKnown = _recentPages.Contains(page);
        // Of two pages in a circle, the one on the left is also the next one on the right.
        if (isKnown && _filled[place] == page)
            return;

        if (!isKnown)
        {
            if (_recentPages.Count >= Remembered && _recentPages.FindLastIndex(known => known != _curPage) is >= 0 and var old)
                _recentPages.RemoveAt(old);
            _recentPages.Add(page);
        }

        _filled[place] = page;
        SetNextPage?.Invoke(page, _pages[place]);
    }
}
