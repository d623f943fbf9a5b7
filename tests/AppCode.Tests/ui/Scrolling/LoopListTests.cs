namespace AppCode.Tests.ui.Scrolling;

public sealed class LoopListTests : IDisposable
{
    private readonly Screen _screen = new();
    private readonly List<int> _shown = [];

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void SetDataCount_FillsTheViewAlone()
    {
        var list = AddList();
        list.SetDataCount(100, 1);
        Assert.Equal([0, 1, 2, 3, 4], _shown);
        _screen.Game.Frames(3);
        Assert.Equal((0, 4), (list.GetShowStart(), list.GetShowEnd()));
        Assert.Equal("item0", list.GetChildObj(0).Name);
    }

    [Fact]
    public void CopyOfAFilledList_HasOnlyItsOwnEntries()
    {
        var list = AddList();
        list.SetDataCount(100, 1);
        var copy = list.SceneObject.Instantiate(parent: _screen.Root).GetComponent<LoopVerticalScrollRect>()!;
        copy.SetDataCount(2, 1);
        _screen.Game.Frames(2);
        Assert.Equal((2, 5), (copy.GetChildCount(), list.GetChildCount()));
    }

    [Fact]
    public void Drag_ShowsAndRecyclesEntries_WithoutJumps()
    {
        var list = AddList();
        list.inertia = false;
        list.SetDataCount(100, 1);
        _screen.Game.Frames(2);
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
        _screen.Game.Frames();
        Assert.Equal(1, list.GetShowStart());
        Assert.Equal(580, TopOf(list.GetChildObj(0)), 0.1);
        _screen.Release();
        _screen.Game.Frames(30);
        Assert.Equal(580, TopOf(list.GetChildObj(0)), 0.1);
    }

    [Fact]
    public void Row_DraggedToTheLeft_ShowsTheNextEntries()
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
        _screen.Game.Frames(2);
        _screen.Press(490, 50);
        for (var x = 480; x >= 30; x -= 50)
            _screen.MoveTo(x, 50);

        Assert.Equal((3, 9), (list.GetShowStart(), list.GetShowEnd()));
        Assert.Equal(-150, ((UIRect)list.GetChild(0)).GetBoundsIn(_screen.Root).x + 640, 0.1);
    }

    [Fact]
    public void FastDrag_PastTheLoadedEntries_StaysWithTheFinger()
    {
        var list = AddList();
        list.SetDataCount(100, 1);
        _screen.Game.Frames(2);
        _screen.Press(50, 0);
        _screen.MoveTo(50, 470);
        _screen.Game.Frames();
        Assert.Equal(500 + 460, TopOf(list.GetChildObj(0)) + list.GetShowStart() * 100, 0.1);
    }

    [Theory]
    [InlineData(MovementType.Elastic)]
    [InlineData(MovementType.Clamped)]
    public void Wheel_ToTheEnd_RestsAtTheLastEntry(MovementType movement)
    {
        var list = AddList();
        list.movementType = movement;
        list.scrollSensitivity = 40;
        list.SetDataCount(30, 1);
        _screen.Game.Frames(2);
        _screen.MoveTo(50, 50);
        for (var i = 0; i < 80; i++)
            _screen.Send(sink => sink.WheelTurned(new Vector2(0, -1)));
        _screen.Game.Frames(90);
        Assert.True(list.IsShowEnd());
        Assert.Equal(100, TopOf(list.GetChildObj(list.GetChildCount() - 1)), 0.1);
        Assert.Equal(0, list.verticalNormalizedPosition, 0.001);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Wheel_FarPastTheEnd_BringsTheListBack(bool reversed)
    {
        var list = AddList(reversed);
        list.scrollSensitivity = 5000;
        list.SetDataCount(30, 1);
        _screen.Game.Frames(2);
        _screen.MoveTo(50, 50);
        _screen.Send(sink => sink.WheelTurned(new Vector2(0, reversed ? 1 : -1)));
        _screen.Game.Frames(90);
        Assert.InRange(TopOf(list.GetChildObj(0)), 499.9, 700);
        Assert.InRange(TopOf(list.GetChildObj(list.GetChildCount() - 1)), -100, 100.1);
    }

    [Fact]
    public void SetDataCount_ThatStaysWhereItIs_DoesSoAfterRounding()
    {
        var list = AddList();
        list.UIRect.SizeDelta = new Vector2(300, 500.1f);
        list.SetDataCount(100, 1);
        list.RefillCells(50);
        for (var i = 0; i < 3; i++)
        {
            _screen.Game.Frames();
            list.SetDataCount(100, 2);
        }

        Assert.Equal(50, list.GetShowStart());
    }

    [Theory]
    [InlineData(2, false, 3, 0, 2)]
    [InlineData(3, false, 3, 0, 2)]
    [InlineData(3, false, 40, 35, 39)]
    [InlineData(0, true, 40, 35, 39)]
    [InlineData(2, false, 52, 47, 51)]
    [InlineData(3, false, 52, 47, 51)]
    [InlineData(2, true, 52, 47, 51)]
    public void SetDataCount_WithFewerEntries_ShowsTheLastOnes(int mode, bool reversed, int count, int first, int last)
    {
        var list = AddList(reversed);
        list.SetDataCount(100, 1);
        list.RefillCells(reversed ? 45 : 50);
        _shown.Clear();
        list.SetDataCount(count, mode);
        if (mode == 0)
            list.RefreshAll();
        Assert.Equal((first, last), (list.GetShowStart(), list.GetShowEnd()));
        Assert.Equal(Math.Max(600 - count * 100, 100), TopOf(list.GetChildObj(last - first)), 0.1);
        Assert.All(_shown, index => Assert.InRange(index, 0, count - 1));
    }

    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    public void ReversedList_WithOneMoreThatHasRoom_ShowsIt(int mode)
    {
        var list = AddList(reversed: true);
        list.SetDataCount(3, 1);
        list.SetDataCount(4, mode);
        Assert.Equal((0, 3), (list.GetShowStart(), list.GetShowEnd()));
        Assert.Equal(100, TopOf(list.GetChildObj(3)), 0.1);
    }

    [Theory]
    [InlineData(false, false, 95)]
    [InlineData(false, true, 95)]
    [InlineData(true, false, 0)]
    public void LastEntries_AskedForBeforeTheViewHasAHeight_FillItLater(bool reversed, bool isPastTheLast, int first)
    {
        var list = AddList(reversed);
        list.UIRect.SizeDelta = new Vector2(300, 0);
        list.SetDataCount(100, 0);
        if (isPastTheLast)
            list.RefillCells(100);
        else
            list.RefillCellsFromEnd();
        list.SetDataCount(100, 2);
        list.RefreshAll();
        _screen.Game.Frames(2);
        list.UIRect.SizeDelta = new Vector2(300, 500);
        _screen.Game.Frames(2);
        Assert.Equal((first, first + 4), (list.GetShowStart(), list.GetShowEnd()));
        Assert.Equal(500, TopOf(list.GetChildObj(0)), 0.1);
    }

    [Fact]
    public void RefreshAll_OfFewerEntries_RecyclesTheRestInOrder()
    {
        var list = AddList();
        list.SetDataCount(5, 1);
        var recycled = new List<int>();
        list.OnUnitRecycle.AddListener((_, index) => recycled.Add(index));
        list.SetDataCount(3, 3);
        Assert.Equal([3, 4], recycled);
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(2, false)]
    [InlineData(3, false)]
    [InlineData(1, true)]
    [InlineData(2, true)]
    public void MoreEntries_AskedForWhileTheLastIsShown_LeaveNoneOut(int mode, bool reversed)
    {
        var list = AddList(reversed);
        var count = 4;
        list.OnUnitShow.AddListener((_, index) =>
        {
            if (index == count - 1 && count < 20)
                list.SetDataCount(count += 6, mode);
        });
        list.SetDataCount(count, 1);
        _screen.Game.Frames(5);
        list.ShowIndex(reversed ? 0 : 9, 2000);
        _screen.Game.Frames(60);
        Assert.True(list.GetChildCount() >= 4);
        for (var i = 0; i < list.GetChildCount(); i++)
            Assert.Equal($"item{list.GetShowStart() + i}", list.GetChildObj(i).Name);
    }

    [Fact]
    public void PlaceChosenWhileAnEntryIsShown_Stays_WhenAllAreRefreshed()
    {
        var list = AddList();
        list.OnUnitShow.AddListener((_, index) =>
        {
            if (index != 4)
                return;

            list.RefillCells(50);
            list.RefreshAll();
        });
        list.SetDataCount(100, 1);
        list.RefreshAll();
        Assert.Equal((50, 54), (list.GetShowStart(), list.GetShowEnd()));
    }

    [Fact]
    public void RemoveAll_AndDestroy_TellOfEachEntry()
    {
        var list = AddList();
        list.SetDataCount(3, 1);
        var recycled = new List<int>();
        list.OnUnitRecycle.AddListener((_, index) => recycled.Add(index));
        list.RemoveAll();
        _screen.Game.Frames();
        Assert.Equal(0, list.GetChildCount());
        list.Destroy();
        Assert.Equal([2, 1, 0, -1, -1, -1], recycled);
    }

    [Fact]
    public void Scrollbar_StandsForAllEntries_AndLeadsToAny()
    {
        var list = AddList();
        var bar = _screen.Add<Scrollbar>("bar", _screen.Root, 600);
        list.verticalScrollbar = bar;
        list.SetDataCount(10_000, 1);
        _screen.Game.Frames(2);
        Assert.Equal((1, 0.0005f), (bar.Value, bar.Size));
        bar.Value = 0.5f;
        _screen.Game.Frames(2);
        Assert.InRange(list.GetShowStart(), 4995, 4999);
        Assert.Equal(0.5f, bar.Value, 0.0001f);
        list.RefillCells(0);
        _screen.Game.Frames(2);
        Assert.Equal(1, bar.Value);
        bar.Value = 0;
        _screen.Game.Frames(2);
        Assert.True(list.IsShowEnd());
        Assert.Equal(100, TopOf(list.GetChildObj(list.GetChildCount() - 1)), 0.5);
    }

    [Theory]
    [InlineData(3, 500)]
    [InlineData(40, 500)]
    [InlineData(98, 200)]
    public void ShowIndex_EndsAtTheEntryOrTheListsEnd(int index, double top)
    {
        var list = AddList();
        list.SetDataCount(100, 1);
        list.ShowIndex(index, 2000);
        _screen.Game.Frames(400);
        Assert.Equal(top, TopOf(list.GetChildObj(index - list.GetShowStart())), 0.2);
        Assert.Equal(Vector2.Zero, list.velocity);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ListThatGrows_FillsItsView(bool isOpen)
    {
        var list = AddList(isOpen: isOpen);
        list.SetDataCount(2, 1);
        list.SceneObject.SetActive(true);
        _screen.Game.Frames(2);
        Assert.Equal(2, list.GetChildCount());
        list.SetDataCount(30, 3);
        _screen.Game.Frames(2);
        Assert.Equal((0, 4), (list.GetShowStart(), list.GetShowEnd()));
        list.UIRect.SizeDelta = new Vector2(300, 700);
        _screen.Game.Frames(2);
        Assert.Equal(7, list.GetChildCount());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ViewThatGrows_AtTheListsEnd_IsFull(bool reversed)
    {
        var list = AddList(reversed);
        list.SetDataCount(30, 1);
        list.RefillCellsFromEnd();
        _screen.Game.Frames(2);
        list.UIRect.SizeDelta = new Vector2(300, 900);
        _screen.Game.Frames(90);
        var top = TopOf(list.SceneObject);
        Assert.InRange(TopOf(list.GetChildObj(0)), top - 0.1, top + 300);
        Assert.InRange(TopOf(list.GetChildObj(list.GetChildCount() - 1)), top - 1100, top - 799.9);
    }

    [Fact]
    public void HiddenList_ShowsLaterWhatItWasTold()
    {
        var list = AddList();
        list.SetDataCount(5, 1);
        list.SceneObject.SetActive(false);
        list.SetDataCount(3, 3);
        list.SceneObject.SetActive(true);
        _screen.Game.Frames(2);
        Assert.Equal(3, list.GetChildCount());

        // It keeps its place, and fills nothing that isn't seen.
        list.SetDataCount(100, 1);
        _screen.Game.Frames(2);
        list.content!.AnchoredPosition += new Vector2(0, 530);
        _screen.Game.Frames(2);
        var (first, top) = (list.GetShowStart(), TopOf(list.GetChildObj(0)));
        list.SceneObject.SetActive(false);
        _shown.Clear();
        list.SetDataCount(99, 3);
        Assert.Empty(_shown);
        list.SceneObject.SetActive(true);
        _screen.Game.Frames(2);
        Assert.Equal((first, top), (list.GetShowStart(), TopOf(list.GetChildObj(0))));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(100)]
    public void ShowIndex_OfAnEntryThatGoes_LeavesTheNextEntriesAlone(int count)
    {
        var list = AddList();
        list.SetDataCount(100, 1);
        list.ShowIndex(80, 500);
        _screen.Game.Frames(10);
        list.SetDataCount(count, 1);
        _screen.Game.Frames(2);
        list.SetDataCount(90, 1);
        _screen.Game.Frames(60);
        Assert.Equal(500, TopOf(list.GetChildObj(0)), 0.1);
        Assert.Equal(0, list.GetShowStart());
    }

    [Fact]
    public void ShowIndex_AtAnySpeed_NeverPassesTheEntry()
    {
        var list = AddList();
        list.SetDataCount(100, 1);
        list.ShowIndex(60, 1_000_000);
        for (var frame = 0; frame < 20; frame++)
        {
            _screen.Game.Frames();
            Assert.InRange(list.GetShowStart(), 0, 60);
        }

        Assert.Equal(500, TopOf(list.GetChildObj(60 - list.GetShowStart())), 0.1);
    }

    [Theory]
    [InlineData(false, 100, 120, 95, 99)]
    [InlineData(false, 100, 98, 95, 99)]
    [InlineData(true, 100, 120, 0, 4)]
    [InlineData(true, 100, 98, 0, 4)]
    [InlineData(false, -1, 120, 120, 124)]
    public void RefillCells_NearTheLastEntryOrPastIt_FillsTheView(bool reversed, int count, int offset, int first, int last)
    {
        var list = AddList(reversed);
        list.SetDataCount(count, 1);
        list.RefillCells(offset);
        Assert.Equal((first, last), (list.GetShowStart(), list.GetShowEnd()));
    }

    [Fact]
    public void RefreshAll_BeforeAnEntryWithoutHeight_StaysInPlace()
    {
        var list = AddList();
        var height = 100;
        list.OnUnitShow.AddListener((entry, index) => entry.GetComponent<LayoutElement>()!.preferredHeight = index == 55 ? 0 : height);
        list.SetDataCount(100, 1);
        list.RefillCells(50);
        height = 80;
        list.RefreshAll();
        _screen.Game.Frames(2);
        Assert.Equal((50, 57), (list.GetShowStart(), list.GetShowEnd()));
    }

    [Fact]
    public void RefillCells_FromAnEntryWithoutHeight_BeginsWithIt()
    {
        var list = AddList();
        list.OnUnitShow.AddListener(static (entry, index) => entry.GetComponent<LayoutElement>()!.preferredHeight = index == 50 ? 0 : 100);
        list.SetDataCount(100, 1);
        list.RefillCells(50);
        _screen.Game.Frames(2);
        Assert.Equal((50, 55), (list.GetShowStart(), list.GetShowEnd()));
    }

    [Fact]
    public void EndlessList_BeforeItsFirstEntry_TellsTheLastOneShown()
    {
        var list = AddList();
        list.SetDataCount(-1, 1);
        list.RefillCells(-20);
        Assert.Equal((-20, -16), (list.GetShowStart(), list.GetShowEnd()));
    }

    [Fact]
    public void ListWithGaps_FilledFromItsEnd_EndsWithTheView()
    {
        var list = AddList();
        list.content!.GetComponent<VerticalLayoutGroup>()!.Spacing = 20;
        list.SetDataCount(100, 0);
        list.RefillCellsFromEnd();
        Assert.Equal(100, TopOf(list.GetChildObj(list.GetChildCount() - 1)), 0.1);
    }

    [Fact]
    public void Grid_FillsWholeLines()
    {
        var list = AddList(columns: 3);
        list.SetDataCount(31, 1);
        Assert.Equal(15, _shown.Count);
        list.RefillCells(4);
        Assert.Contains(_screen.Game.Messages, message => message.Text.Contains("first line", StringComparison.Ordinal));
        // Such a list never gets to its first entry.
        list.ShowIndex(0, 2000);
        _screen.Game.Frames(60);
        Assert.Equal((1, 0), (list.GetShowStart(), list.content!.AnchoredPosition.Y));
        list.RefillCells(15);
        list.SetDataCount(11, 3);
        Assert.Equal((0, 10), (list.GetShowStart(), list.GetShowEnd()));
    }

    [Fact]
    public void Grid_OfRowsInAColumn_IsToldToItsMaker()
    {
        var list = AddList(columns: 3, isOpen: false);
        list.content!.GetComponent<GridLayoutGroup>()!.Constraint = GridConstraint.FixedRowCount;
        list.SceneObject.SetActive(true);
        Assert.Contains(_screen.Game.Messages, message => message.Text.Contains("[LoopVerticalScrollRect] unsupported", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Grid_WithAShortLastLine_ShowsItBelowWholeOnes(bool reversed)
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

    /// <summary>Its entries begin at the end, so none would come into view by itself.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ReversedList_FilledBeforeItIsShown_ShowsItsLastEntries(bool isRefreshed)
    {
        var list = AddList(reversed: true, isOpen: false);
        list.SetDataCount(50, 1);
        list.SceneObject.SetActive(true);
        if (isRefreshed)
            list.RefreshAll();
        _screen.Game.Frames(2);
        Assert.Equal((45, 49), (list.GetShowStart(), list.GetShowEnd()));
        Assert.Equal(5, _shown.Count);
    }

    /// <summary>As pages are that a screen fills and hides at once.</summary>
    [Fact]
    public void ReversedList_HiddenBeforeItsFirstFrame_ShowsItsEntriesLater()
    {
        var list = AddList(reversed: true, isOpen: false);
        list.SetDataCount(50, 1);
        list.SceneObject.SetActive(true);
        list.SceneObject.SetActive(false);
        list.RefreshAll();
        list.SceneObject.SetActive(true);
        _screen.Game.Frames(2);
        Assert.Equal((45, 49), (list.GetShowStart(), list.GetShowEnd()));
    }

    [Theory]
    [InlineData(false, false, 4, 480, 180)]
    [InlineData(false, true, 4, 530, 230)]
    [InlineData(true, false, 4, 530, 230)]
    [InlineData(true, true, 4, 480, 180)]
    [InlineData(false, true, 100, 630, 230)]
    [InlineData(true, true, 100, 480, 80)]
    public void ListWithPadding_ShowsItAtItsEnds(bool reversed, bool isFromEnd, int count, double first, double last)
    {
        var list = AddList(reversed);
        list.content!.GetComponent<VerticalLayoutGroup>()!.Padding = new Padding(0, 0, 20, 130);
        list.SetDataCount(count, 1);
        if (isFromEnd)
            list.RefillCellsFromEnd();
        _screen.Game.Frames(2);
        Assert.Equal((first, last), (TopOf(list.GetChildObj(0)), TopOf(list.GetChildObj(list.GetChildCount() - 1))));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ListWithPadding_HasNoGapBetweenItsEnds(bool reversed)
    {
        var list = AddList(reversed);
        list.content!.GetComponent<VerticalLayoutGroup>()!.Padding = new Padding(0, 0, 60, 130);
        list.SetDataCount(100, 1);
        list.RefillCells(50);
        for (var i = 0; i < 80; i++)
        {
            _screen.Game.Frames();
            Assert.InRange(TopOf(list.GetChildObj(0)), 499.9, 1000);
            Assert.InRange(TopOf(list.GetChildObj(list.GetChildCount() - 1)), -1000, 100.1);
            Assert.InRange(list.GetChildCount(), 5, 9);
            list.content.AnchoredPosition += new Vector2(0, i < 40 ? 7 : -14);
        }
    }

    [Fact]
    public void ScrollbarThatHidesItself_IsThereWhileOtherEntriesAreNot()
    {
        var list = AddList();
        list.verticalScrollbar = _screen.Add<Scrollbar>("bar", _screen.Root, 0, 0, 20, 500);
        list.verticalScrollbarVisibility = ScrollbarVisibility.AutoHide;
        foreach (var (count, isShown) in (ReadOnlySpan<(int, bool)>)[(100, true), (5, false)])
        {
            list.SetDataCount(count, 1);
            _screen.Game.Frames(2);
            Assert.Equal(isShown, list.verticalScrollbar.SceneObject.ActiveSelf);
        }
    }

    private double TopOf(SceneObject entry) => ((UIRect)entry.Transform).GetBoundsIn(_screen.Root).YMax + 360;

    private LoopVerticalScrollRect AddList(bool reversed = false, int columns = 0, bool isOpen = true)
    {
        var holder = _screen.Add<Image>("list", _screen.Root, 0, 0, 300, 500);
        var edge = new Vector2(0, reversed ? 0 : 1);
        var content = _screen.Add<ContentSizeFitter>("Content", holder.UIRect, 0, 0, 300, 0);
        content.VerticalFit = FitMode.PreferredSize;
        content.UIRect.Pivot = edge;
        content.UIRect.Stretch(edge, edge with { X = 1 }, Vector2.Zero, Vector2.Zero);
        if (columns == 0)
        {
            content.AddComponent<VerticalLayoutGroup>();
        }
        else
        {
            var grid = content.AddComponent<GridLayoutGroup>();
            (grid.Constraint, grid.ConstraintCount, grid.CellSize) = (GridConstraint.FixedColumnCount, columns, new Vector2(100));
        }

        _screen.Add<Image>("entry", content.UIRect).AddComponent<LayoutElement>().preferredHeight = 100;
        holder.SceneObject.SetActive(false);
        var list = holder.AddComponent<LoopVerticalScrollRect>();
        (list.content, list.reverseDirection, list.horizontal) = (content.UIRect, reversed, false);
        list.OnUnitShow.AddListener((_, index) => _shown.Add(index));
        holder.SceneObject.SetActive(isOpen);
        return list;
    }
}
