namespace Platform.Tests.UI;

public sealed class LayoutTests : IDisposable
{
    private readonly Screen _screen = new();

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void VerticalLayout_GivesRemainingSpaceToFlexibleChildren()
    {
        var column = _screen.Add<VerticalLayoutGroup>("column", _screen.Root, 0, 0, 100, 300);
        column.Spacing = 10;
        column.Padding = new Padding(5, 5, 20, 0);
        var fixedChild = AddChild(column, "fixed", height: 50);
        var stretched = AddChild(column, "stretched", height: 20, flexible: 1);

        _screen.Game.RunFrames();

        Assert.Equal(new Rect(5, 230, 90, 50), BoundsOf(fixedChild, column));
        Assert.Equal(new Rect(5, 0, 90, 220), BoundsOf(stretched, column));

        stretched.SetAsFirstSibling();
        _screen.Game.RunFrames();
        Assert.Equal(new Rect(5, 0, 90, 50), BoundsOf(fixedChild, column));
    }

    [Fact]
    public void HorizontalLayout_ShrinksChildren_TowardsMinimumSize()
    {
        var row = _screen.Add<HorizontalLayoutGroup>("row", _screen.Root, 0, 0, 150, 100);
        var first = AddChild(row, "a", width: 100, minWidth: 100);
        var second = AddChild(row, "b", width: 100);

        _screen.Game.RunFrames();

        Assert.Equal((100f, 50f), (first.Rect.width, second.Rect.width));
    }

    [Theory]
    [InlineData(GridConstraint.Flexible, 2, 110, 60)]
    [InlineData(GridConstraint.FixedColumnCount, 1, 0, 10)]
    [InlineData(GridConstraint.FixedRowCount, 1, 220, 110)]
    [InlineData(GridConstraint.FixedRowCount, 2, 110, 110)]
    public void Grid_PlacesCells_ByConstraint(GridConstraint constraint, int count, float x, float y)
    {
        var grid = _screen.Add<GridLayoutGroup>("grid", _screen.Root, 0, 0, 230, 150);
        (grid.CellSize, grid.Spacing, grid.Constraint, grid.ConstraintCount) = (new(100, 40), new(10, 10), constraint, count);
        if (constraint == GridConstraint.Flexible)
            AddChild(grid, "first");
        AddChild(grid, "before");
        AddChild(grid, "before");
        var third = AddChild(grid, "third");

        _screen.Game.RunFrames();

        Assert.Equal(new Vector2(x, y), BoundsOf(third, grid).Position);
    }

    [Fact]
    public void ContentSizeFitter_FollowsTextLines()
    {
        var text = _screen.Add<Text>("text", _screen.Root, 0, 0, 60, 10);
        text.AddComponent<ContentSizeFitter>().VerticalFit = FitMode.PreferredSize;
        text.Content = "one";
        _screen.Game.RunFrames();
        var line = text.UIRect.Rect.height;

        text.Content = "one two three four";
        _screen.Game.RunFrames();
        Assert.True(text.UIRect.Rect.height > line * 1.9f);

        text.UIRect.SetSize(0, 500);
        _screen.Game.RunFrames();
        Assert.Equal(line, text.UIRect.Rect.height);
    }

    [Fact]
    public void Layout_Updates_WhenChildrenChange()
    {
        var column = _screen.Add<VerticalLayoutGroup>("column", _screen.Root, 0, 0, 100, 300);
        var first = AddChild(column, "first", height: 50);
        var second = AddChild(column, "second", height: 50);
        var ignored = AddChild(column, "ignored", height: 50);
        ignored.GetComponent<LayoutElement>()!.IgnoreLayout = true;
        _screen.Game.RunFrames();
        Assert.Equal(200, BoundsOf(second, column).y);

        first.SceneObject.SetActive(false);
        _screen.Game.RunFrames();
        Assert.Equal(250, BoundsOf(second, column).y);

        first.SceneObject.SetActive(true);
        second.SetAsFirstSibling();
        _screen.Game.RunFrames();
        Assert.Equal((250f, 200f), (BoundsOf(second, column).y, BoundsOf(first, column).y));

        second.SceneObject.Destroy();
        _screen.Game.RunFrames(2);
        Assert.Equal(250, BoundsOf(first, column).y);

        column.ChildAlignment = TextAlignment.MiddleCenter;
        _screen.Game.RunFrames();
        Assert.Equal(125, BoundsOf(first, column).y);

        first.Pivot = Vector2.Zero;
        _screen.Game.RunFrames();
        Assert.Equal(125, BoundsOf(first, column).y);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void NextChild_Moves_WhenChildResizesItself(bool isRow)
    {
        LineLayoutGroup group = isRow
            ? _screen.Add<HorizontalLayoutGroup>("row", _screen.Root, 0, 0, 300, 300)
            : _screen.Add<VerticalLayoutGroup>("column", _screen.Root, 0, 0, 300, 300);
        group.ControlsWidth = group.ExpandsWidth = !isRow;
        group.ControlsHeight = group.ExpandsHeight = isRow;
        var text = _screen.Add<Text>("text", group.UIRect);
        var fitter = text.AddComponent<ContentSizeFitter>();
        (fitter.HorizontalFit, fitter.VerticalFit) = (FitMode.PreferredSize, FitMode.PreferredSize);
        text.Content = "one";
        var next = _screen.Add<Image>("next", group.UIRect).UIRect;
        _screen.Game.RunFrames();

        text.Content = "one\ntwo and three";
        _screen.Game.RunFrames();

        var (first, second) = (BoundsOf(text.UIRect, group), BoundsOf(next, group));
        Assert.Equal(isRow ? first.XMax : first.y, isRow ? second.x : second.YMax);

        // The group and the fitter set different sizes on the other axis, which must not cause another layout in each frame.
        Assert.False(_screen.Game.Engine.UI.RebuildQueue.HasQueuedLayout);
    }

    [Fact]
    public void Text_ThatFitsItselfInNarrowRow_IsNotLaidOutInEachFrame()
    {
        var row = _screen.Add<HorizontalLayoutGroup>("row", _screen.Root, 0, 0, 20);
        row.ControlsHeight = false;
        var text = _screen.Add<Text>("text", row.UIRect);
        text.Content = "wider than the row";
        text.AddComponent<ContentSizeFitter>().HorizontalFit = FitMode.PreferredSize;

        _screen.Game.RunFrames();

        Assert.False(_screen.Game.Engine.UI.RebuildQueue.HasQueuedLayout);
    }

    [Fact]
    public void NextChild_Moves_InSameFrame_WhenCallbackResizesChildAfterLayout()
    {
        var row = _screen.Add<HorizontalLayoutGroup>("row", _screen.Root);
        row.ControlsWidth = false;
        var child = _screen.Add<Image>("child", row.UIRect).UIRect;
        var next = _screen.Add<Image>("next", row.UIRect).UIRect;
        var element = _screen.Add<LayoutElement>("other", _screen.Root);
        element.AddComponent<ContentSizeFitter>().HorizontalFit = FitMode.PreferredSize;
        element.AddComponent<LayoutCallbacks>().RectChanged = () => child.SetSize(0, element.UIRect.Rect.width);
        _screen.Game.RunFrames();

        element.preferredWidth = 170;
        _screen.Game.RunFrames();

        Assert.Equal(170, BoundsOf(next, row).x);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void List_ScrollsToEnd_OfItemsThatCallbackAdds_WhenListIsResized(bool isInGroup)
    {
        var group = _screen.Add<VerticalLayoutGroup>("group", _screen.Root, 0, 0, 100, 100);
        group.ExpandsHeight = true;
        var list = _screen.Add<ScrollView>("list", isInGroup ? group.UIRect : _screen.Root);
        var column = _screen.Add<VerticalLayoutGroup>("column", list.UIRect);
        column.AddComponent<ContentSizeFitter>().VerticalFit = FitMode.PreferredSize;
        list.Content = column.UIRect;
        _screen.Game.RunFrames();
        list.AddComponent<LayoutCallbacks>().RectChanged = () =>
        {
            AddChild(column, "item", height: 900);
            list.VerticalNormalizedPosition = 0;
        };

        (isInGroup ? group.UIRect : list.UIRect).SetSize(1, 200);
        _screen.Game.RunFrames();

        Assert.True(column.UIRect.Rect.height > 800);
        Assert.Equal(0, list.VerticalNormalizedPosition, 0.01f);
    }

    [Fact]
    public void FittedGroup_EnclosesChild_ThatWasStretchedWithIt()
    {
        var row = _screen.Add<HorizontalLayoutGroup>("row", _screen.Root);
        row.ControlsWidth = false;
        row.Padding = new Padding(10, 0, 0, 0);
        row.AddComponent<ContentSizeFitter>().HorizontalFit = FitMode.PreferredSize;
        var child = row.UIRect.AddStretchedChild("child");

        _screen.Game.RunFrames();

        Assert.Equal(child.Rect.width + 10, row.UIRect.Rect.width);
    }

    [Fact]
    public void Group_IsNotLaidOut_WhenOnlyIgnoredChildIsResized()
    {
        var passes = 0;
        var row = _screen.Add<HorizontalLayoutGroup>("row", _screen.Root);
        row.ControlsWidth = false;
        row.AddComponent<LayoutCallbacks>().Calculating = () => passes++;
        var background = _screen.Add<LayoutElement>("background", row.UIRect);
        background.IgnoreLayout = true;
        _screen.Game.RunFrames();
        Assert.Equal(1, passes);

        background.UIRect.SetSize(0, 50);
        _screen.Game.RunFrames();
        Assert.Equal(1, passes);
    }

    [Fact]
    public void Image_TakesSpaceOfItsBorders_OnceItIsSliced()
    {
        var row = _screen.Add<HorizontalLayoutGroup>("row", _screen.Root);
        var image = _screen.Add<Image>("image", row.UIRect);
        image.Sprite = new Sprite(new Texture2D(40, 40), new Rect(0, 0, 40, 40), Vector2.Zero, new Vector4(4, 5, 6, 7));
        _screen.Game.RunFrames();
        Assert.Equal(40, image.UIRect.Rect.width);

        image.Type = ImageType.Sliced;
        _screen.Game.RunFrames();
        Assert.Equal(10, image.UIRect.Rect.width);
    }

    [Fact]
    public void PreferredSize_UsesHighestPriority_ThenLargestValue()
    {
        var rect = _screen.Add<Image>("i", _screen.Root).UIRect;
        Assert.Equal(0, Layout.GetPreferredSize(rect, 0));

        rect.AddComponent<LayoutElement>().preferredWidth = 40;
        rect.AddComponent<LayoutElement>().preferredWidth = 60;
        Assert.Equal(60, Layout.GetPreferredSize(rect, 0));

        var strong = rect.AddComponent<LayoutElement>();
        (strong.preferredWidth, strong.layoutPriority) = (10, 2);
        Assert.Equal(10, Layout.GetPreferredSize(rect, 0));
    }

    [Fact]
    public void RebuildQueue_RunsStagesInOrder()
    {
        var element = _screen.Add<StageRecorder>("e", _screen.Root);
        _screen.Game.Engine.UI.RebuildQueue.QueueLayout(element);
        _screen.Game.Engine.UI.RebuildQueue.QueueGraphicUpdate(element);

        _screen.Game.Engine.UI.UpdateCanvases();

        Assert.Equal("PreLayout+ Layout+ PostLayout+ laid out PreRender- done", string.Join(' ', element.calls));
    }

    private static UIRect AddChild(LayoutGroup group, string name, float width = -1, float height = -1, float minWidth = -1, float flexible = -1)
    {
        var rect = new SceneObject(name).AddComponent<UIRect>();
        rect.SetParent(group.Transform);
        var element = rect.AddComponent<LayoutElement>();
        (element.preferredWidth, element.preferredHeight, element.minWidth) = (width, height, minWidth);
        element.flexibleWidth = element.flexibleHeight = flexible;
        if (width < 0)
            element.flexibleWidth = 1;
        return rect;
    }

    /// <summary>The rectangle relative to the group's lower left corner.</summary>
    private static Rect BoundsOf(UIRect rect, LayoutGroup group)
    {
        var bounds = rect.GetBoundsIn(group.Transform);
        var corner = bounds.Position - group.UIRect.Rect.Position;
        return new Rect(MathF.Round(corner.X), MathF.Round(corner.Y), MathF.Round(bounds.width), MathF.Round(bounds.height));
    }

    private sealed class StageRecorder : UIComponent, ICanvasElement
    {
        public List<string> calls = [];

        public void Rebuild(RebuildStage stage) =>
            calls.Add(stage + (Engine.Current.UI.RebuildQueue.IsRebuildingLayout ? "+" : "-"));

        public void LayoutComplete() => calls.Add("laid out");

        public void GraphicUpdateComplete() => calls.Add("done");
    }

    private sealed class LayoutCallbacks : UIComponent, ILayoutElement
    {
        public Action? RectChanged { get; set; }

        public Action? Calculating { get; set; }

        public float preferredWidth => -1;

        public float preferredHeight => -1;

        public void CalculateLayoutInputHorizontal() => Calculating?.Invoke();

        protected internal override void OnRectChanged() => RectChanged?.Invoke();
    }
}
