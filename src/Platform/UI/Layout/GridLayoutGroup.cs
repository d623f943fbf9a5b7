namespace Platform;

/// <summary>Places children in cells of equal size: row by row, or column by column if the number of rows is fixed.</summary>
public sealed class GridLayoutGroup : LayoutGroup
{
    [Saved]
    public Vector2 CellSize
    {
        get;
        set => SetField(ref field, value);
    }
        = new(100);

    [Saved]
    public Vector2 Spacing
    {
        get;
        set => SetField(ref field, value);
    }

    [Saved]
    public GridConstraint Constraint
    {
        get;
        set => SetField(ref field, value);
    }

    /// <summary>Number of columns or rows, if one of them is fixed.</summary>
    [Saved]
    public int ConstraintCount
    {
        get;
        set => SetField(ref field, Math.Max(1, value));
    }
        = 2;

    public override void CalculateLayoutInputHorizontal()
    {
        base.CalculateLayoutInputHorizontal();
        var columns = Constraint == GridConstraint.Flexible
            ? (int)MathF.Ceiling(MathF.Sqrt(Children.Count))
            : CountColumns();
        var minColumns = Constraint == GridConstraint.Flexible ? Math.Min(1, Children.Count) : columns;
        SetLayoutInput(0, GetGridLength(minColumns, 0), GetGridLength(columns, 0), -1);
    }

    public override void CalculateLayoutInputVertical()
    {
        var length = GetGridLength(CountRows(CountColumns()), 1);
        SetLayoutInput(1, length, length, -1);
    }

    protected override void PlaceChildrenHorizontally()
    {
        // Only sets the widths, on which the heights of the content may depend. The vertical pass also sets the positions.
        foreach (var child in Children)
            PlaceChild(child, 0, 0, CellSize.X);
    }

    protected override void PlaceChildrenVertically()
    {
        var columns = CountColumns();
        var left = GetStartOffset(0, GetGridLength(Math.Min(columns, Children.Count), 0) - Padding.GetTotal(0));
        var top = GetStartOffset(1, GetGridLength(CountRows(columns), 1) - Padding.GetTotal(1));
        for (var i = 0; i < Children.Count; i++)
        {
            var (row, column) = Constraint == GridConstraint.FixedRowCount
                ? (i % ConstraintCount, i / ConstraintCount)
                : (i / columns, i % columns);
            PlaceChild(Children[i], 0, left + column * (CellSize.X + Spacing.X), CellSize.X);
            PlaceChild(Children[i], 1, top + row * (CellSize.Y + Spacing.Y), CellSize.Y);
        }
    }

    private int CountColumns()
    {
        switch (Constraint)
        {
            case GridConstraint.FixedColumnCount:
                return ConstraintCount;
            case GridConstraint.FixedRowCount:
                return Math.Max(1, (Children.Count + ConstraintCount - 1) / ConstraintCount);
            default:
                var available = UIRect.Rect.width - Padding.GetTotal(0) + Spacing.X + 0.001f;
                var cell = CellSize.X + Spacing.X;
                return cell > 0 ? Math.Max(1, (int)(available / cell)) : Math.Max(1, Children.Count);
        }
    }

    private int CountRows(int columnCount) => Constraint == GridConstraint.FixedRowCount
        ? Math.Min(ConstraintCount, Children.Count)
        : (Children.Count + columnCount - 1) / columnCount;

    private float GetGridLength(int cellCount, int axis) =>
        Padding.GetTotal(axis) + cellCount * CellSize[axis] + Math.Max(0, cellCount - 1) * Spacing[axis];
}

/// <summary>How the number of columns and rows is determined.</summary>
public enum GridConstraint
{
    /// <summary>As many columns as fit.</summary>
    Flexible,
    FixedColumnCount,
    FixedRowCount,
}
