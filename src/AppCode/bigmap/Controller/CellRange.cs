namespace GameEngine.SceneNS;

/// <summary>Some rows and columns of the overview map's cells; the ends belong to it.</summary>
internal readonly record struct CellRange(int Row, int EndRow, int Col, int EndCol)
{
    public static readonly CellRange None = new(-1, -1, -1, -1);

    public bool IsNone => Row < 0;

    /// <summary>What both have; it can be empty.</summary>
    public CellRange CutWith(CellRange other) => new(
        Math.Max(Row, other.Row), Math.Min(EndRow, other.EndRow), Math.Max(Col, other.Col), Math.Min(EndCol, other.EndCol));

    public bool IsEmpty => Row > EndRow || Col > EndCol;
}
