namespace GameEngine.SceneNS;

/// <summary>A rectangle of cells. The end row and column are exclusive.</summary>
internal readonly record struct CellWindow(int MinRow, int MinCol, int MaxRow, int MaxCol)
{
    /// <summary>Maximum number of cells to draw, more than any camera shows. A larger window could exhaust the memory.</summary>
    public const int MaxCells = 1_000_000;

    /// <summary>Rows and columns that a window may extend beyond the largest map.</summary>
    private const int Margin = 10;

    public static readonly CellWindow None = new(-1, -1, -1, -1);

    public bool IsNone => this == None;

    public bool IsTooLarge => Rows * Cols > MaxCells;

    public int Rows => Math.Max(MaxRow - MinRow, 0);

    public int Cols => Math.Max(MaxCol - MinCol, 0);

    /// <summary>Creates a window, clamped to slightly more than the largest map.</summary>
    public static CellWindow Create(int minRow, int minCol, int maxRow, int maxCol) =>
        new(ClampToMap(minRow), ClampToMap(minCol), ClampToMap(maxRow), ClampToMap(maxCol));

    private static int ClampToMap(int rowOrColumn) => Math.Clamp(rowOrColumn, -Margin, GridSceneDefine.RENDER_ID_TRANS + Margin);
}
