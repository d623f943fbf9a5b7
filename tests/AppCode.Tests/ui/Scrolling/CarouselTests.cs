namespace AppCode.Tests.ui.Scrolling;

public sealed class CarouselTests : PagesTest
{
    [Theory]
    [InlineData(101, 2, 2)]
    [InlineData(99, 2, 1)]
    [InlineData(150, 40, 1)]
    [InlineData(-101, 2, 5)]
    public void Swipe_ChangesPage_OnlyIfQuickAndLong(float distance, int frames, int page)
    {
        var (pages, filled) = AddCarousel(5, circle: true, time: 0);
        Swipe(distance, frames);
        _screen.Send(static sink => sink.OnWheelScrolled(Vector2.UnitY));
        _screen.Game.RunFrames(90);
        Assert.Equal(page, filled[pages.GetCurPageTrans()]);
        AssertInPlace(pages);
    }

    /// <summary>Scripts can select the page before the first frame, and the window's size may change later.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ResetPage_ShowsSelectedPageInPlace(bool isShown)
    {
        var (pages, filled) = AddCarousel(5, circle: true, time: 0, isShown);
        var view = pages.GetComponent<ScrollView>()!;
        view.UIRect.SetSize(1, 300);
        pages.ResetPage(3, 5);
        view.SceneObject.SetActive(true);
        _screen.Game.RunFrames(2);
        var page = (UIRect)pages.GetCurPageTrans();
        Assert.Equal(3, filled[page]);
        Assert.Equal(new Rect(0, -200, 200, 200), page.GetBoundsIn(view.UIRect));
    }

    [Fact]
    public void ResetPage_DuringDrag_SettlesOnPage()
    {
        var (pages, filled) = AddCarousel(5, circle: true, time: 0);
        pages.NextScreen();
        _screen.Game.RunFrames(90);
        _screen.Press(190, 100);
        _screen.MoveTo(150, 100);
        pages.ResetPage(3, 5);
        _screen.MoveTo(100, 100);
        _screen.Release();
        _screen.Game.RunFrames(90);
        Assert.Equal(3, filled[pages.GetCurPageTrans()]);
        AssertInPlace(pages);
    }

    [Fact]
    public void Carousel_SettlesOnPage_WhenHiddenDuringDrag()
    {
        var (pages, _) = AddCarousel(5, circle: true, time: 0);
        _screen.Press(190, 100);
        _screen.MoveTo(150, 100);
        _screen.MoveTo(100, 100);
        pages.SceneObject.SetActive(false);
        _screen.Release();
        pages.SceneObject.SetActive(true);
        _screen.Game.RunFrames(90);
        AssertInPlace(pages);
    }

    [Fact]
    public void NextScreen_Works_FromPageCallback()
    {
        var (pages, filled) = AddCarousel(5, circle: true, time: 0);
        pages.SetCurrentPage = (page, _) =>
        {
            if (page == 3)
                pages.NextScreen();
        };
        pages.ResetPage(3, 5);
        _screen.Game.RunFrames(90);
        Assert.Equal(4, filled[pages.GetCurPageTrans()]);
    }

    [Fact]
    public void ResetPage_IsKept_WhenCalledWhileFillingPage()
    {
        var (pages, filled) = AddCarousel(5, circle: true, time: 0);
        pages.SetNextPage += (page, _) =>
        {
            if (page == 1)
                pages.ResetPage(4, 5);
        };
        pages.ResetPage(1, 1);
        Assert.True(pages.GetComponent<ScrollView>()!.Horizontal);

        pages.ResetPage(5, 5);
        pages.NextScreen();
        _screen.Game.RunFrames(90);
        Assert.Equal(4, filled[pages.GetCurPageTrans()]);
    }

    [Fact]
    public void CopiedCarousel_StartsInPlace()
    {
        var (pages, _) = AddCarousel(5, circle: true, time: 0);
        Swipe(101, 2);
        _screen.Game.RunFrames(90);
        var copy = pages.SceneObject.Instantiate(parent: _screen.Root).GetComponent<UHorizontalPageScroll>()!;
        copy.ResetPage(1, 5);
        Assert.Equal(new Rect(0, -200, 200, 200), ((UIRect)copy.GetCurPageTrans()).GetBoundsIn((UIRect)copy.Transform));
    }

    [Fact]
    public void ReversedDrag_FillsPageOnOtherSide()
    {
        var (pages, filled) = AddCarousel(5, circle: true, time: 0);
        _screen.Press(60, 100);
        foreach (var x in new[] { 45, 30, 199 })
            _screen.MoveTo(x, 100);
        _screen.Release();
        _screen.Game.RunFrames(90);
        Assert.Equal(5, filled[pages.GetCurPageTrans()]);
    }

    [Fact]
    public void Carousel_StopsAtEnds_WithoutWrapAround()
    {
        var (pages, filled) = AddCarousel(2, circle: false, time: 0);
        Swipe(-150, 2);
        _screen.Game.RunFrames(60);
        Assert.Equal(1, filled[pages.GetCurPageTrans()]);
        pages.NextScreen();
        _screen.Game.RunFrames(60);
        pages.NextScreen();
        _screen.Game.RunFrames(60);
        Assert.Equal(2, filled[pages.GetCurPageTrans()]);
    }

    [Fact]
    public void Buttons_ChangePage_AndBulletsShowIt()
    {
        var (pages, _) = AddCarousel(3, circle: false, time: 0);
        var (next, previous) = (_screen.Add<Button>("next", _screen.Root), _screen.Add<Button>("previous", _screen.Root));
        var bullets = _screen.Add<Image>("bullets", _screen.Root);
        Toggle[] toggles = [.. Enumerable.Range(0, 3).Select(_ => _screen.Add<Toggle>("bullet", bullets.UIRect))];
        (pages.NextButton, pages.PrevButton, pages.Pagination) = (next.SceneObject, previous.SceneObject, bullets.SceneObject);
        pages.ResetPage(2, 3);
        _screen.Game.RunFrames(2);

        foreach (var (button, page) in new[] { (previous, 0), (next, 1), (next, 2) })
        {
            button.OnSubmit(new UIEvent());
            _screen.Game.RunFrames(60);
            Assert.Equal(page, Array.FindIndex(toggles, static toggle => toggle.IsOn));
            Assert.Equal((page > 0, page < 2), (previous.IsActiveAndEnabled, next.IsActiveAndEnabled));
        }

        pages.ResetPage(1, 2);
        Assert.Equal([true, true, false], toggles.Select(static toggle => toggle.IsActiveAndEnabled));
        pages.ResetPage(1, 4);
        Assert.False(bullets.SceneObject.ActiveSelf);
    }

    [Theory]
    [InlineData(2, true, "1,2,1,2,1")]
    [InlineData(3, true, "1,2,3,1,2")]
    [InlineData(3, false, "1,2,3,2,1")]
    public void Carousel_AdvancesAutomatically(int count, bool circle, string expected)
    {
        var (pages, filled) = AddCarousel(count, circle, time: 60);
        var shownPages = new List<int> { filled[pages.GetCurPageTrans()] };
        for (var i = 0; i < 4; i++)
        {
            var current = pages.GetCurPageTrans();
            for (var frame = 0; frame < 200 && pages.GetCurPageTrans() == current; frame++)
                _screen.Game.RunFrames();
            shownPages.Add(filled[pages.GetCurPageTrans()]);
        }

        Assert.Equal(expected, string.Join(',', shownPages));
    }

    [Fact]
    public void InitProperties_StartsTurningShownPages()
    {
        var (pages, _) = AddCarousel(5, circle: true, time: 0);
        var first = pages.GetCurPageTrans();
        for (var i = 0; i < 4; i++)
        {
            pages.InitProperties(circle: true, time: 60);
            _screen.Game.RunFrames(32);
        }

        Assert.NotEqual(first, pages.GetCurPageTrans());
    }

    /// <summary>The width has no exact binary value.</summary>
    [Fact]
    public void Pages_StayInPlace_AfterThousandsOfTurns()
    {
        var (pages, _) = AddCarousel(5, circle: true, time: 1, width: 200.3f);
        for (var i = 0; i < 5000; i++)
        {
            _screen.Game.Time.Advance(1);
            _screen.Game.Engine.RunFrame();
        }

        pages.InitProperties(circle: true, time: 0);
        _screen.Game.RunFrames(90);
        Assert.Equal(0, ((UIRect)pages.GetCurPageTrans()).GetBoundsIn(_screen.Root).x + 640, 1f);
    }

    private void AssertInPlace(UHorizontalPageScroll pages) =>
        Assert.Equal(0, ((UIRect)pages.GetCurPageTrans()).GetBoundsIn(_screen.Root).x + 640, 0.1f);

    private (UHorizontalPageScroll Pages, Dictionary<Transform, int> Filled) AddCarousel(
        int count, bool circle, int time, bool isShown = true, float width = 200)
    {
        var view = AddView(3, width, 0);
        view.Content!.Pivot = new Vector2(0, 0.5f);
        view.Content.Stretch(Vector2.Zero, Vector2.UnitY, Vector2.Zero, new Vector2(width * 3, 0));
        view.Content.GetComponent<HorizontalLayoutGroup>()!.Enabled = false;
        var grid = view.Content.AddComponent<GridLayoutGroup>();
        (grid.Enabled, grid.CellSize) = (false, new Vector2(width));
        view.SceneObject.SetActive(isShown);
        var pages = view.AddComponent<UHorizontalPageScroll>();
        var filled = new Dictionary<Transform, int>();
        pages.SetNextPage = (page, transform) => filled[transform] = page;
        pages.InitProperties(circle, time);
        pages.ResetPage(1, count);
        return (pages, filled);
    }
}
