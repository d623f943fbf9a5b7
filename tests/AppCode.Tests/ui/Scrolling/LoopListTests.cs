namespace AppCode.Tests.ui.Scrolling;

public sealed class LoopListTests : LoopListTest
{
    [Fact]
    public void Drag_ShowsAndRecyclesEntries_WithoutJumps()
    {
        var list = AddList();
        list.inertia = false;
        list.SetDataCount(100, 1);
        _screen.Game.RunFrames(2);
        var moves = 0;
        list.onValueChanged.AddListener(_ => moves++);
        _screen.Press(50, 100);
        var top = list.GetChildObj(0);
        for (var y = 110; y <= 260; y += 10)
        {
            _screen.MoveTo(50, y);
            Assert.Equal(0, list.GetShowStart());
        }

        Assert.Equal((6, 15), (list.GetShowEnd(), moves));
        Assert.Equal(650, TopOf(top), 0.1);
        _screen.MoveTo(50, 290);
        _screen.Game.RunFrames();
        Assert.Equal(1, list.GetShowStart());
        Assert.Equal(580, TopOf(list.GetChildObj(0)), 0.1);
        _screen.Release();
        _screen.Game.RunFrames(30);
        Assert.Equal(580, TopOf(list.GetChildObj(0)), 0.1);
    }

    /// <summary>Scripts hide panels by scaling them to 0.</summary>
    [Fact]
    public void ListScaledToZero_KeepsPositionAndEntries()
    {
        var list = AddList();
        list.SetDataCount(100, 1);
        _screen.Game.RunFrames(2);
        list.UIRect.LocalScale = Vector3.Zero;
        _screen.Game.RunFrames(10);
        Assert.Equal((Vector2.Zero, 5), (list.content!.AnchoredPosition, list.GetChildCount()));
    }

    [Fact]
    public void HorizontalList_ShowsNextEntries_WhenDraggedLeft()
    {
        var holder = _screen.Add<Image>("list", _screen.Root, 0, 0, 500, 300);
        var content = _screen.Add<ContentSizeFitter>("Content", holder.UIRect);
        content.HorizontalFit = FitMode.PreferredSize;
        content.UIRect.Pivot = Vector2.Zero;
        content.UIRect.Stretch(Vector2.Zero, Vector2.UnitY, Vector2.Zero, Vector2.Zero);
        content.AddComponent<HorizontalLayoutGroup>();
        _screen.Add<Image>("entry", content.UIRect).AddComponent<LayoutElement>().preferredWidth = 100;
        var list = holder.AddComponent<LoopHorizontalScrollRect>();
        (list.content, list.vertical, list.inertia) = (content.UIRect, false, false);
        list.SetDataCount(100, 1);
        _screen.Game.RunFrames(2);
        _screen.Press(490, 50);
        for (var x = 480; x >= 30; x -= 50)
            _screen.MoveTo(x, 50);

        Assert.Equal((3, 9), (list.GetShowStart(), list.GetShowEnd()));
        Assert.Equal(-150, ((UIRect)list.GetChild(0)).GetBoundsIn(_screen.Root).x + 640, 0.1);
    }

    [Fact]
    public void FastDrag_PastLoadedEntries_FollowsFinger()
    {
        var list = AddList();
        list.SetDataCount(100, 1);
        _screen.Game.RunFrames(2);
        _screen.Press(50, 0);
        _screen.MoveTo(50, 470);
        _screen.Game.RunFrames();
        Assert.Equal(500 + 460, TopOf(list.GetChildObj(0)) + list.GetShowStart() * 100, 0.1);
    }

    [Theory]
    [InlineData(MovementType.Elastic)]
    [InlineData(MovementType.Clamped)]
    public void Wheel_StopsAtLastEntry(MovementType movement)
    {
        var list = AddList();
        list.movementType = movement;
        list.scrollSensitivity = 40;
        list.SetDataCount(30, 1);
        _screen.Game.RunFrames(2);
        _screen.MoveTo(50, 50);
        for (var i = 0; i < 80; i++)
            _screen.Send(sink => sink.OnWheelScrolled(new Vector2(0, -1)));
        _screen.Game.RunFrames(90);
        Assert.True(list.IsShowEnd());
        Assert.Equal(100, TopOf(list.GetChildObj(list.GetChildCount() - 1)), 0.1);
        Assert.Equal(0, list.verticalNormalizedPosition, 0.001);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WheelPastEnd_SpringsBack(bool reversed)
    {
        var list = AddList(reversed);
        list.scrollSensitivity = 5000;
        list.SetDataCount(30, 1);
        _screen.Game.RunFrames(2);
        _screen.MoveTo(50, 50);
        _screen.Send(sink => sink.OnWheelScrolled(new Vector2(0, reversed ? 1 : -1)));
        _screen.Game.RunFrames(90);
        Assert.InRange(TopOf(list.GetChildObj(0)), 499.9, 700);
        Assert.InRange(TopOf(list.GetChildObj(list.GetChildCount() - 1)), -100, 100.1);
    }

    [Fact]
    public void Scrollbar_RepresentsAllEntries_AndCanScrollToAny()
    {
        var list = AddList();
        var bar = _screen.Add<Scrollbar>("bar", _screen.Root, 600);
        list.verticalScrollbar = bar;
        list.SetDataCount(10_000, 1);
        _screen.Game.RunFrames(2);
        Assert.Equal((1, 0.0005f), (bar.Value, bar.Size));
        bar.Value = 0.5f;
        _screen.Game.RunFrames(2);
        Assert.InRange(list.GetShowStart(), 4995, 4999);
        Assert.Equal(0.5f, bar.Value, 0.0001f);
        list.RefillCells(0);
        _screen.Game.RunFrames(2);
        Assert.Equal(1, bar.Value);
        bar.Value = 0;
        _screen.Game.RunFrames(2);
        Assert.True(list.IsShowEnd());
        Assert.Equal(100, TopOf(list.GetChildObj(list.GetChildCount() - 1)), 0.5);
    }

    [Theory]
    [InlineData(3, 500)]
    [InlineData(40, 500)]
    [InlineData(98, 200)]
    public void ShowIndex_StopsAtEntryOrEndOfList(int index, double top)
    {
        var list = AddList();
        list.SetDataCount(100, 1);
        list.ShowIndex(index, 2000);
        _screen.Game.RunFrames(400);
        Assert.Equal(top, TopOf(list.GetChildObj(index - list.GetShowStart())), 0.2);
        Assert.Equal(Vector2.Zero, list.velocity);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(100)]
    public void ShowIndex_IsCanceled_WhenItsEntryIsRemoved(int count)
    {
        var list = AddList();
        list.SetDataCount(100, 1);
        list.ShowIndex(80, 500);
        _screen.Game.RunFrames(10);
        list.SetDataCount(count, 1);
        _screen.Game.RunFrames(2);
        list.SetDataCount(90, 1);
        _screen.Game.RunFrames(60);
        Assert.Equal(500, TopOf(list.GetChildObj(0)), 0.1);
        Assert.Equal(0, list.GetShowStart());
    }

    [Fact]
    public void ShowIndex_NeverOvershootsEntry()
    {
        var list = AddList();
        list.SetDataCount(100, 1);
        list.ShowIndex(60, 1_000_000);
        for (var frame = 0; frame < 20; frame++)
        {
            _screen.Game.RunFrames();
            Assert.InRange(list.GetShowStart(), 0, 60);
        }

        Assert.Equal(500, TopOf(list.GetChildObj(60 - list.GetShowStart())), 0.1);
    }

    [Fact]
    public void EndlessList_ReportsNegativeIndices()
    {
        var list = AddList();
        list.SetDataCount(-1, 1);
        list.RefillCells(-20);
        Assert.Equal((-20, -16), (list.GetShowStart(), list.GetShowEnd()));
        list.RefillCells(-6);
        Assert.False(list.IsShowEnd());
    }

    [Fact]
    public void EndlessList_ScrollsFromNegativeToPositiveIndex()
    {
        var list = AddList();
        list.SetDataCount(-1, 1);
        list.RefillCells(-20);
        list.ShowIndex(20, 2000);
        _screen.Game.RunFrames(200);
        Assert.Equal(500, TopOf(list.GetChildObj(20 - list.GetShowStart())), 0.1);
    }

    [Fact]
    public void EndlessReversedGrid_KeepsPosition_AtNegativeIndices()
    {
        var list = AddList(reversed: true, columns: 3);
        list.SetDataCount(-1, 1);
        list.RefillCells(11);
        list.SetDataCount(-1, 2);
        Assert.Equal((-27, -13), (list.GetShowStart(), list.GetShowEnd()));
    }

    [Fact]
    public void Grid_FillsWholeLines()
    {
        var list = AddList(columns: 3);
        list.SetDataCount(31, 1);
        Assert.Equal(15, _shown.Count);
        list.RefillCells(4);
        Assert.Contains(_screen.Game.Messages, message => message.Text.Contains("first line", StringComparison.Ordinal));
        // The lines now start at entry 1, so the list never reaches its first entry.
        list.ShowIndex(0, 2000);
        _screen.Game.RunFrames(60);
        Assert.Equal((1, 0), (list.GetShowStart(), list.content!.AnchoredPosition.Y));
        list.RefillCells(15);
        list.SetDataCount(11, 3);
        Assert.Equal((0, 10), (list.GetShowStart(), list.GetShowEnd()));
    }

    [Fact]
    public void UnsupportedGridConstraint_IsLogged()
    {
        var list = AddList(columns: 3, isOpen: false);
        list.content!.GetComponent<GridLayoutGroup>()!.Constraint = GridConstraint.FixedRowCount;
        list.SceneObject.SetActive(true);
        Assert.Contains(_screen.Game.Messages, message => message.Text.Contains("[LoopVerticalScrollRect] unsupported", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void GridWithShortLastLine_ShowsItBelowFullLines(bool reversed)
    {
        var list = AddList(reversed, columns: 3);
        list.SetDataCount(1, 1);
        Assert.Equal(1, list.GetChildCount());
        list.SetDataCount(4, 2);
        Assert.Equal((0, 3), (list.GetShowStart(), list.GetShowEnd()));
        list.SetDataCount(16, 0);
        if (reversed)
            list.RefillCells();
        else
            list.RefillCellsFromEnd();
        Assert.Equal((3, 15), (list.GetShowStart(), list.GetShowEnd()));
        Assert.Equal(100, TopOf(list.GetChildObj(12)), 0.1);
    }

    [Theory]
    [InlineData(false, false, 4, 480, 180)]
    [InlineData(false, true, 4, 530, 230)]
    [InlineData(true, false, 4, 530, 230)]
    [InlineData(true, true, 4, 480, 180)]
    [InlineData(false, true, 100, 630, 230)]
    [InlineData(true, true, 100, 480, 80)]
    public void Padding_IsShownAtEndsOfList(bool reversed, bool isFromEnd, int count, double first, double last)
    {
        var list = AddList(reversed);
        list.content!.GetComponent<VerticalLayoutGroup>()!.Padding = new Padding(0, 0, 20, 130);
        list.SetDataCount(count, 1);
        if (isFromEnd)
            list.RefillCellsFromEnd();
        _screen.Game.RunFrames(2);
        Assert.Equal((first, last), (TopOf(list.GetChildObj(0)), TopOf(list.GetChildObj(list.GetChildCount() - 1))));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Padding_LeavesNoGap_BetweenEnds(bool reversed)
    {
        var list = AddList(reversed);
        list.content!.GetComponent<VerticalLayoutGroup>()!.Padding = new Padding(0, 0, 60, 130);
        list.SetDataCount(100, 1);
        list.RefillCells(50);
        for (var i = 0; i < 80; i++)
        {
            _screen.Game.RunFrames();
            Assert.InRange(TopOf(list.GetChildObj(0)), 499.9, 1000);
            Assert.InRange(TopOf(list.GetChildObj(list.GetChildCount() - 1)), -1000, 100.1);
            Assert.InRange(list.GetChildCount(), 5, 9);
            list.content.AnchoredPosition += new Vector2(0, i < 40 ? 7 : -14);
        }
    }

    [Fact]
    public void AutoHideScrollbar_IsShown_OnlyWhenEntriesDoNotFit()
    {
        var list = AddList();
        list.verticalScrollbar = _screen.Add<Scrollbar>("bar", _screen.Root, 0, 0, 20, 500);
        list.verticalScrollbarVisibility = ScrollbarVisibility.AutoHide;
        foreach (var (count, isShown) in (ReadOnlySpan<(int, bool)>)[(100, true), (5, false)])
        {
            list.SetDataCount(count, 1);
            _screen.Game.RunFrames(2);
            Assert.Equal(isShown, list.verticalScrollbar.SceneObject.ActiveSelf);
        }
    }
}
