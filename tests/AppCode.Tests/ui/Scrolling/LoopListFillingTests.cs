namespace AppCode.Tests.ui.Scrolling;

/// <summary>Which entries a list shows when scripts fill it.</summary>
public sealed class LoopListFillingTests : LoopListTest
{
    [Fact]
    public void SetDataCount_CreatesOnlyVisibleEntries()
    {
        var list = AddList();
        list.SetDataCount(100, 1);
        Assert.Equal([0, 1, 2, 3, 4], _shown);
        _screen.Game.RunFrames(3);
        Assert.Equal((0, 4), (list.GetShowStart(), list.GetShowEnd()));
        Assert.Equal("item0", list.GetChildObj(0).Name);
    }

    [Fact]
    public void CopiedList_HasOnlyItsOwnEntries()
    {
        var list = AddList();
        list.SetDataCount(100, 1);
        var copy = list.SceneObject.Instantiate(parent: _screen.Root).GetComponent<LoopVerticalScrollRect>()!;
        copy.SetDataCount(2, 1);
        _screen.Game.RunFrames(2);
        Assert.Equal((2, 5), (copy.GetChildCount(), list.GetChildCount()));
    }

    [Fact]
    public void SetDataCount_KeepsPosition_DespiteRounding()
    {
        var list = AddList();
        list.UIRect.SizeDelta = new Vector2(300, 500.1f);
        list.SetDataCount(100, 1);
        list.RefillCells(50);
        for (var i = 0; i < 3; i++)
        {
            _screen.Game.RunFrames();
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
    public void SetDataCount_ShowsLastEntries_WhenCountShrinks(int mode, bool reversed, int count, int first, int last)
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
    public void ReversedList_ShowsAddedEntry_WhenItFits(int mode)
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
    public void LastEntries_FillView_OnceItHasAHeight(bool reversed, bool isPastTheLast, int first)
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
        _screen.Game.RunFrames(2);
        list.UIRect.SizeDelta = new Vector2(300, 500);
        _screen.Game.RunFrames(2);
        Assert.Equal((first, first + 4), (list.GetShowStart(), list.GetShowEnd()));
        Assert.Equal(500, TopOf(list.GetChildObj(0)), 0.1);
    }

    [Fact]
    public void SetDataCount_RecyclesSurplusEntriesInOrder()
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
    public void AddingEntries_FromShowCallback_SkipsNone(int mode, bool reversed)
    {
        var list = AddList(reversed);
        var count = 4;
        list.OnUnitShow.AddListener((_, index) =>
        {
            if (index == count - 1 && count < 20)
                list.SetDataCount(count += 6, mode);
        });
        list.SetDataCount(count, 1);
        _screen.Game.RunFrames(5);
        list.ShowIndex(reversed ? 0 : 9, 2000);
        _screen.Game.RunFrames(60);
        Assert.True(list.GetChildCount() >= 4);
        for (var i = 0; i < list.GetChildCount(); i++)
            Assert.Equal($"item{list.GetShowStart() + i}", list.GetChildObj(i).Name);
    }

    [Fact]
    public void RefillCells_FromShowCallback_KeepsPosition()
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
    public void RemoveAllAndDestroy_ReportEachRecycledEntry()
    {
        var list = AddList();
        list.SetDataCount(3, 1);
        var recycled = new List<int>();
        list.OnUnitRecycle.AddListener((_, index) => recycled.Add(index));
        list.RemoveAll();
        _screen.Game.RunFrames();
        Assert.Equal(0, list.GetChildCount());
        list.Destroy();
        Assert.Equal([2, 1, 0, -1, -1, -1], recycled);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void GrowingList_FillsView(bool isOpen)
    {
        var list = AddList(isOpen: isOpen);
        list.SetDataCount(2, 1);
        list.SceneObject.SetActive(true);
        _screen.Game.RunFrames(2);
        Assert.Equal(2, list.GetChildCount());
        list.SetDataCount(30, 3);
        _screen.Game.RunFrames(2);
        Assert.Equal((0, 4), (list.GetShowStart(), list.GetShowEnd()));
        list.UIRect.SizeDelta = new Vector2(300, 700);
        _screen.Game.RunFrames(2);
        Assert.Equal(7, list.GetChildCount());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void GrowingView_StaysFull_AtEndOfList(bool reversed)
    {
        var list = AddList(reversed);
        list.SetDataCount(30, 1);
        list.RefillCellsFromEnd();
        _screen.Game.RunFrames(2);
        list.UIRect.SizeDelta = new Vector2(300, 900);
        _screen.Game.RunFrames(90);
        var top = TopOf(list.SceneObject);
        Assert.InRange(TopOf(list.GetChildObj(0)), top - 0.1, top + 300);
        Assert.InRange(TopOf(list.GetChildObj(list.GetChildCount() - 1)), top - 1100, top - 799.9);
    }

    [Fact]
    public void HiddenList_AppliesChanges_WhenShown()
    {
        var list = AddList();
        list.SetDataCount(5, 1);
        list.SceneObject.SetActive(false);
        list.SetDataCount(3, 3);
        list.SceneObject.SetActive(true);
        _screen.Game.RunFrames(2);
        Assert.Equal(3, list.GetChildCount());

        // The hidden list keeps its position, and doesn't fill any entries.
        list.SetDataCount(100, 1);
        _screen.Game.RunFrames(2);
        list.content!.AnchoredPosition += new Vector2(0, 530);
        _screen.Game.RunFrames(2);
        var (first, top) = (list.GetShowStart(), TopOf(list.GetChildObj(0)));
        list.SceneObject.SetActive(false);
        _shown.Clear();
        list.SetDataCount(99, 3);
        Assert.Empty(_shown);
        list.SceneObject.SetActive(true);
        _screen.Game.RunFrames(2);
        Assert.Equal((first, top), (list.GetShowStart(), TopOf(list.GetChildObj(0))));
    }

    [Theory]
    [InlineData(false, 100, 120, 95, 99)]
    [InlineData(false, 100, 98, 95, 99)]
    [InlineData(true, 100, 120, 0, 4)]
    [InlineData(true, 100, 98, 0, 4)]
    [InlineData(false, -1, 120, 120, 124)]
    public void RefillCells_FillsView_NearOrPastLastEntry(bool reversed, int count, int offset, int first, int last)
    {
        var list = AddList(reversed);
        list.SetDataCount(count, 1);
        list.RefillCells(offset);
        Assert.Equal((first, last), (list.GetShowStart(), list.GetShowEnd()));
    }

    [Fact]
    public void RefreshAll_KeepsPosition_BeforeEntryWithoutHeight()
    {
        var list = AddList();
        var height = 100;
        list.OnUnitShow.AddListener((entry, index) => entry.GetComponent<LayoutElement>()!.preferredHeight = index == 55 ? 0 : height);
        list.SetDataCount(100, 1);
        list.RefillCells(50);
        height = 80;
        list.RefreshAll();
        _screen.Game.RunFrames(2);
        Assert.Equal((50, 57), (list.GetShowStart(), list.GetShowEnd()));
    }

    [Fact]
    public void RefillCells_StartsWithEntryWithoutHeight()
    {
        var list = AddList();
        list.OnUnitShow.AddListener(static (entry, index) => entry.GetComponent<LayoutElement>()!.preferredHeight = index == 50 ? 0 : 100);
        list.SetDataCount(100, 1);
        list.RefillCells(50);
        _screen.Game.RunFrames(2);
        Assert.Equal((50, 55), (list.GetShowStart(), list.GetShowEnd()));
    }

    [Fact]
    public void ListWithSpacing_AlignsLastEntryWithView()
    {
        var list = AddList();
        list.content!.GetComponent<VerticalLayoutGroup>()!.Spacing = 20;
        list.SetDataCount(100, 0);
        list.RefillCellsFromEnd();
        Assert.Equal(100, TopOf(list.GetChildObj(list.GetChildCount() - 1)), 0.1);
    }

    /// <summary>The entries of a reversed list start at the end, so none would become visible automatically.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ReversedList_ShowsLastEntries_WhenFilledWhileHidden(bool isRefreshed)
    {
        var list = AddList(reversed: true, isOpen: false);
        list.SetDataCount(50, 1);
        list.SceneObject.SetActive(true);
        if (isRefreshed)
            list.RefreshAll();
        _screen.Game.RunFrames(2);
        Assert.Equal((45, 49), (list.GetShowStart(), list.GetShowEnd()));
        Assert.Equal(5, _shown.Count);
    }

    /// <summary>This happens when a screen fills a page and immediately hides it.</summary>
    [Fact]
    public void ReversedList_ShowsEntriesLater_WhenHiddenBeforeFirstFrame()
    {
        var list = AddList(reversed: true, isOpen: false);
        list.SetDataCount(50, 1);
        list.SceneObject.SetActive(true);
        list.SceneObject.SetActive(false);
        list.RefreshAll();
        list.SceneObject.SetActive(true);
        _screen.Game.RunFrames(2);
        Assert.Equal((45, 49), (list.GetShowStart(), list.GetShowEnd()));
    }
}
