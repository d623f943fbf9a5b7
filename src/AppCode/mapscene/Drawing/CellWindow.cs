namespace GameEngine.SceneNS;

/// <summary>A rectangle of cells. The end row and column are exclusive.</summary>
internal readonly record struct CellWindow(int StartRow, int StartCol, int EndRow, int EndCol)
{
    /// <summary>Maximum number of cells to draw, more than any camera shows. A larger window could exhaust the memory.</summary>
    public const int MaxCells = 1_000_000;

    /// <summary>How many rows and columns a window may extend beyond the largest map.</summary>
    private const int MapMargin = 10;

    public static readonly CellWindow None = new(-1, -1, -1, -1);

    public bool IsNone => this == None;

    public bool IsTooLarge => RowCount * ColumnCount > MaxCells;

    public int RowCount => Math.Max(EndRow - StartRow, 0);

    public int ColumnCount => Math.Max(EndCol - StartCol, 0);

    /// <summary>Creates a window, clamped to slightly more than the largest map.</summary>
    public static CellWindow Create(int startRow, int startCol, int endRow, int endCol) =>
        new(ClampToMap(startRow), ClampToMap(startCol), ClampToMap(endRow), ClampToMap(endCol));

    private static int ClampToMap(int rowOrColumn) => Math.Clamp(rowOrColumn, -MapMargin, GridSceneDefine.RENDER_ID_TRANS + MapMargin);
}
