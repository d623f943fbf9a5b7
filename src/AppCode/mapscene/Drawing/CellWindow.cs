namespace GameEngine.SceneNS;

/// <summary>Some rows and columns of cells; the ends are exclusive.</summary>
internal readonly record struct CellWindow(int MinRow, int MinCol, int MaxRow, int MaxCol)
{
    public static readonly CellWindow None = new(-1, -1, -1, -1);

    /// <summary>No camera shows so many; to draw more would fill the memory.</summary>
    public const int MostCells = 1_000_000;

    /// <summary>Cells around the largest map that scripts may ask for, too.</summary>
    private const int Rim = 10;

    public bool IsNone => this == None;

    public bool IsTooLarge => Rows * Cols > MostCells;

    public int Rows => Math.Max(MaxRow - MinRow, 0);

    public int Cols => Math.Max(MaxCol - MinCol, 0);

    /// <summary>A window that scripts ask for, as far as maps can reach.</summary>
    public static CellWindow Of(int minRow, int minCol, int maxRow, int maxCol) =>
        new(Clip(minRow), Clip(minCol), Clip(maxRow), Clip(maxCol));

    private static int Clip(int place) => Math.Clamp(place, -Rim, GridSceneDefine.RENDER_ID_TRANS + Rim);
}
