namespace AppCode.Tests.ui.Scrolling;

public sealed class ScrollViewDragTests : PagesTest
{
    [Theory]
    [InlineData(81, -210)]
    [InlineData(80, 0)]
    [InlineData(-100, 0)]
    public void Swipe_ChangesOnePageOrNone(float distance, float expected)
    {
        var view = AddView(3, 200, 10);
        view.AddComponent<ScrollViewDrag>();
        Swipe(distance, 2);
        _screen.Game.RunFrames(90);
        Assert.Equal(expected, view.Content!.LocalPosition.X, 0.01f);
    }

    [Fact]
    public void Swipe_PastLastPage_SettlesOnLastPage()
    {
        var view = AddView(2, 200, 10);
        view.AddComponent<ScrollViewDrag>();
        for (var i = 0; i < 3; i++)
        {
            Swipe(100, 2);
            _screen.Game.RunFrames(90);
        }

        Assert.Equal(-210, view.Content!.LocalPosition.X, 0.01f);
        Swipe(-100, 2);
        _screen.Game.RunFrames(90);
        Assert.Equal(0, view.Content.LocalPosition.X, 0.01f);
    }

    /// <summary>The pivot of the view is its center, which is the default. Only unrestricted views can scroll beyond the pages.</summary>
    [Theory]
    [InlineData(ScrollMovement.Elastic, 0, 400)]
    [InlineData(ScrollMovement.Elastic, 5, 400)]
    [InlineData(ScrollMovement.Unrestricted, 0, 600)]
    public void VerticalPages_SettleOnWholePages(ScrollMovement movement, int framesWithoutPages, float end)
    {
        var view = _screen.Add<ScrollView>("view", _screen.Root, 0, 0, 200, 200);
        view.AddComponent<EmptyRaycast>();
        (view.Horizontal, view.Movement) = (false, movement);
        view.Content = _screen.Add<VerticalLayoutGroup>("content", view.UIRect).UIRect;
        view.Content.Pivot = new Vector2(0, 1);
        view.Content.Stretch(Vector2.UnitY, Vector2.UnitY, new Vector2(0, -600), new Vector2(200, 0));
        view.AddComponent<ScrollViewDrag>();
        _screen.Game.RunFrames(framesWithoutPages);
        for (var i = 0; i < 3; i++)
            AddPage(view.Content, 200);
        _screen.Game.RunFrames(3);

        Assert.Equal([200, 400, end], SwipeUp(100));
        Assert.Equal([end - 200, end - 400, 0], SwipeUp(-100));

        float[] SwipeUp(float distance)
        {
            var positions = new float[3];
            for (var i = 0; i < positions.Length; i++)
            {
                _screen.Press(100, 100);
                _screen.MoveTo(100, 100 + 0.1f * distance);
                _screen.MoveTo(100, 100 + 1.1f * distance);
                _screen.Release();
                _screen.Send(static sink => sink.OnWheelScrolled(Vector2.UnitY));
                _screen.Game.RunFrames(90);
                positions[i] = MathF.Round(view.Content!.AnchoredPosition.Y, 1);
            }

            return positions;
        }
    }

    [Fact]
    public void SmallCenteredPage_ReturnsToCenter()
    {
        var view = AddView(1, 120, 0);
        view.UIRect.SetSize(0, 200);
        view.Content!.Pivot = new Vector2(0.5f, 1);
        _screen.Game.RunFrames(90);
        view.AddComponent<ScrollViewDrag>();
        _screen.Game.RunFrames(3);
        Swipe(20, 2);
        _screen.Game.RunFrames(90);
        Assert.Equal(40, view.Content.GetBoundsIn(view.UIRect).x - view.UIRect.Rect.x, 0.1f);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.5f)]
    public void WiderWindow_SettlesOnWholePages(float pivot)
    {
        var view = AddView(3, 200, 10, pivot);
        view.UIRect.SetSize(0, 260);
        view.AddComponent<ScrollViewDrag>().setInitialPosition(view.Content!.LocalPosition.X);
        foreach (var (distance, expected) in new[] { (100, -210), (100, -360), (-100, -210) })
        {
            Swipe(distance, 2);
            _screen.Game.RunFrames(90);
            Assert.Equal(expected, view.Content.AnchoredPosition.X, 0.01f);
        }

        SetWidths(view, 260, 280);
        _screen.Game.RunFrames(2);
        Assert.Equal(-270, view.Content.AnchoredPosition.X, 0.01f);
        Swipe(-115, 2);
        _screen.Game.RunFrames(90);
        Assert.Equal(0, view.Content.AnchoredPosition.X, 0.01f);
    }

    /// <summary>A script selects the page, and the window's size changes before the first swipe.</summary>
    [Theory]
    [InlineData(0, 260)]
    [InlineData(0.5f, 260)]
    [InlineData(0.5f, 200)]
    public void SelectedPage_IsKept_WhenWindowWidens(float pivot, float size)
    {
        var view = AddView(3, 200, 10, pivot);
        view.Content!.AnchoredPosition = new Vector2(-210, 0);
        view.AddComponent<ScrollViewDrag>().setInitialPosition(view.Content.LocalPosition.X);
        _screen.Game.RunFrames(2);
        SetWidths(view, size, 280);
        Assert.Equal(-size - 10, view.Content.AnchoredPosition.X, 0.01f);
        foreach (var (distance, expected) in new[] { (-20, -size - 10), (-150, 0) })
        {
            Swipe(distance, 2);
            _screen.Game.RunFrames(90);
            Assert.Equal(expected, view.Content.AnchoredPosition.X, 0.01f);
        }
    }

    [Fact]
    public void LastSmallPage_StaysAtEnd_WhenWindowWidens()
    {
        var view = AddView(8, 100, 10);
        view.UIRect.SetSize(0, 200);
        view.Content!.AnchoredPosition = new Vector2(-670, 0);
        view.AddComponent<ScrollViewDrag>();
        _screen.Game.RunFrames(5);
        SetWidths(view, 110, 220);
        _screen.Game.RunFrames(90);
        Assert.Equal(-730, view.Content.AnchoredPosition.X, 0.01f);
    }

    [Fact]
    public void AddedPage_DoesNotChangeSelectedPage()
    {
        var view = AddView(4, 200, 10);
        view.Content!.Pivot = new Vector2(0.5f, 1);
        view.AddComponent<ScrollViewDrag>().setInitialPosition(-110);
        _screen.Game.RunFrames(2);
        AddPage(view.Content, 200);
        view.Content.SetSize(0, 5 * 210 - 10);
        view.Content.LocalPosition = new Vector3(-110, view.Content.LocalPosition.Y, 0);
        _screen.Game.RunFrames(2);
        Swipe(30, 2);
        _screen.Game.RunFrames(90);
        Assert.Equal(-110, view.Content.LocalPosition.X, 0.01f);
    }

    /// <summary>New pages replace 8 pages of 200 units. In some cases, a script selects one of them in the same frame.</summary>
    [Theory]
    [InlineData(1, 260, true, null, -270)]
    [InlineData(1, 260, true, 1, -270)]
    [InlineData(1, 260, false, 7, -1890)]
    [InlineData(4, 100, true, null, -440)]
    [InlineData(4, 100, false, null, -440)]
    [InlineData(4, 100, false, 2, -220)]
    [InlineData(6, 150, true, null, -960)]
    [InlineData(7, 100, true, null, -670)]
    public void ReplacedPages_SettleOnWholePage(int page, float size, bool isImmediate, int? selected, float expected)
    {
        var view = AddView(8, 200, 10);
        var content = view.Content!;
        content.AnchoredPosition = new Vector2(-210 * (page - 1), 0);
        view.AddComponent<ScrollViewDrag>().setInitialPosition(content.LocalPosition.X);
        Swipe(100, 2);
        _screen.Game.RunFrames(90);
        for (var i = 7; i >= 0; i--)
        {
            var removed = content.GetChild(i).SceneObject;
            if (isImmediate)
                removed.DestroyNow();
            else
                removed.Destroy();
        }

        for (var i = 0; i < 8; i++)
            AddPage(content, size);
        content.SetSize(0, 8 * (size + 10) - 10);
        if (selected is { } number)
            content.AnchoredPosition = new Vector2(-number * (size + 10), 0);
        _screen.Game.RunFrames(90);
        Assert.Equal(expected, content.AnchoredPosition.X, 0.01f);
        Swipe(-100, 2);
        _screen.Game.RunFrames(90);
        Assert.Equal(0, content.AnchoredPosition.X % (size + 10), 0.01f);
    }

    /// <summary>Until there are new pages, the view pulls the remaining content back.</summary>
    [Theory]
    [InlineData(8, 200, 4)]
    [InlineData(1, 150, 0)]
    public void RemovedPages_SettleOnWholePage_OnceNewOnesExist(int count, float size, int frames)
    {
        var view = AddView(8, 200, 10);
        var content = view.Content!;
        content.AnchoredPosition = new Vector2(-420, 0);
        view.AddComponent<ScrollViewDrag>().setInitialPosition(content.LocalPosition.X);
        _screen.Game.RunFrames(5);
        for (var i = 7; i >= 0; i--)
            content.GetChild(i).SceneObject.DestroyNow();
        content.SetSize(0, 0);
        _screen.Game.RunFrames(frames);

        for (var i = 0; i < count; i++)
            AddPage(content, size);
        content.SetSize(0, count * (size + 10) - 10);
        _screen.Game.RunFrames(90);
        Assert.Equal(0, content.AnchoredPosition.X % (size + 10), 0.01f);
        Swipe(-100, 2);
        _screen.Game.RunFrames(90);
        Assert.Equal(0, content.AnchoredPosition.X % (size + 10), 0.01f);
    }

    /// <summary>An elastic view pulls back content that fits into it.</summary>
    [Theory]
    [InlineData(ScrollMovement.Elastic, 0)]
    [InlineData(ScrollMovement.Unrestricted, -160)]
    public void FittingContent_ChangesPage_OnlyWhenUnrestricted(ScrollMovement movement, float expected)
    {
        var view = AddView(1, 150, 10);
        view.UIRect.SetSize(0, 200);
        view.Movement = movement;
        view.AddComponent<ScrollViewDrag>();
        Swipe(170, 2);
        _screen.Game.RunFrames(90);
        Assert.Equal(expected, view.Content!.AnchoredPosition.X, 0.01f);
    }

    [Fact]
    public void PageSelectedDuringAnimation_IsKept()
    {
        var view = AddView(3, 200, 10);
        var pages = view.AddComponent<ScrollViewDrag>();
        Swipe(100, 2);
        _screen.Game.RunFrames(5);
        view.Content!.AnchoredPosition = new Vector2(-420, 0);
        pages.setInitialPosition(view.Content.LocalPosition.X);
        _screen.Game.RunFrames(90);
        Assert.Equal(-420, view.Content.AnchoredPosition.X, 0.01f);
        Swipe(-100, 2);
        _screen.Game.RunFrames(90);
        Assert.Equal(-210, view.Content.AnchoredPosition.X, 0.01f);
    }

    /// <summary>Outside the pages, the view would pull the content back forever.</summary>
    [Theory]
    [InlineData(-210, -210)]
    [InlineData(30, 0)]
    public void PositionSetDuringAnimation_IsKept_WithinBounds(float position, float expected)
    {
        var view = AddView(3, 200, 10);
        var pages = view.AddComponent<ScrollViewDrag>();
        pages.onEndDrag.AddListener(_ => pages.setInitialPosition(position));
        Swipe(100, 2);
        _screen.Game.RunFrames(90);
        Assert.Equal(expected, view.Content!.LocalPosition.X, 0.01f);
    }

    /// <summary>A scrollbar, or a list in a page that passes on its drags, can leave the view between two pages.</summary>
    [Theory]
    [InlineData(20, -210)]
    [InlineData(100, -420)]
    public void PositionBetweenPages_IsCorrected_ByNextSwipe(float distance, float expected)
    {
        var view = AddView(5, 200, 10);
        view.AddComponent<ScrollViewDrag>();
        _screen.Game.RunFrames(2);
        view.HorizontalNormalizedPosition = 250f / 840;
        _screen.Game.RunFrames(2);
        Swipe(distance, 2);
        _screen.Game.RunFrames(90);
        Assert.Equal(expected, view.Content!.LocalPosition.X, 0.01f);
    }

    [Fact]
    public void DragDuringAnimation_FollowsFinger_AndSettlesOnPage()
    {
        var view = AddView(3, 200, 10);
        view.AddComponent<ScrollViewDrag>();
        Swipe(100, 2);
        _screen.Game.RunFrames(2);
        _screen.Press(100, 100);
        _screen.MoveTo(90, 100);
        var position = view.Content!.LocalPosition.X;
        _screen.Game.RunFrames(30);
        Assert.Equal(position, view.Content.LocalPosition.X, 0.01f);

        view.SceneObject.SetActive(false);
        view.SceneObject.SetActive(true);
        _screen.Game.RunFrames(90);
        Assert.Equal(0, view.Content.LocalPosition.X % 210, 0.01f);
    }

    [Fact]
    public void SwipeOverInnerList_ChangesPage()
    {
        var view = AddView(3, 200, 10);
        view.AddComponent<ScrollViewDrag>();
        var inner = _screen.Add<ChildScrollRect>("inner", (UIRect)view.Content!.GetChild(0), 0, 0, 200, 200);
        inner.AddComponent<EmptyRaycast>();
        (inner.m_Parent, inner.m_DragDir) = (view, DragDirection.Vertical);
        inner.Content = _screen.Add<Image>("entries", inner.UIRect, 0, 0, 200, 900).UIRect;
        _screen.Game.RunFrames(2);
        Swipe(100, 2);
        _screen.Game.RunFrames(90);
        Assert.Equal(-210, view.Content.LocalPosition.X, 0.01f);
    }

    private void SetWidths(ScrollView view, float page, float width)
    {
        for (var i = 0; i < view.Content!.ChildCount; i++)
            view.Content.GetChild(i).SceneObject.GetComponent<LayoutElement>()!.preferredWidth = page;
        view.Content.SetSize(0, view.Content.ChildCount * (page + 10) - 10);
        view.UIRect.SetSize(0, width);
        _screen.Game.RunFrames(2);
    }
}
