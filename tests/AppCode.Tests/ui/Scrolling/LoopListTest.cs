namespace AppCode.Tests.ui.Scrolling;

/// <summary>Base of tests with lists whose entries are 100 units high, in a view of 500 units.</summary>
public abstract class LoopListTest : IDisposable
{
    private protected readonly Screen _screen = new();
    private protected readonly List<int> _shown = [];

    public void Dispose() => _screen.Dispose();

    private protected double TopOf(SceneObject entry) => ((UIRect)entry.Transform).GetBoundsIn(_screen.Root).YMax + 360;

    private protected LoopVerticalScrollRect AddList(bool reversed = false, int columns = 0, bool isOpen = true)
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
