namespace GameEngine.SceneNS;

/// <summary>A rectangle of the overview map's cells. The end row and column are inclusive.</summary>
internal readonly record struct CellRange(int Row, int EndRow, int Col, int EndCol)
{
    public static readonly CellRange None = new(-1, -1, -1, -1);

    public bool IsNone => Row < 0;

    /// <summary>Returns the intersection, which may be empty.</summary>
    public CellRange CutWith(CellRange other) => new(
        Math.Max(Row, other.Row), Math.Min(EndRow, other.EndRow), Math.Max(Col, other.Col), Math.Min(EndCol, other.EndCol));

    public bool IsEmpty => Row > EndRow || Col > EndCol;
}
