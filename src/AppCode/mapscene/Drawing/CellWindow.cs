namespace GameEngine.SceneNS;

/// <summary>Some rows and columns of cells; the ends are exclusive.</summary>
internal readonly record struct CellWindow(int MinRow, int MinCol, int MaxRow, int MaxCol)
{
    public static readonly CellWindow None = new(-1, -1, -1, -1);

    public bool IsNone => this == None;

    public int Rows => MaxRow - MinRow;

    public int Cols => MaxCol - MinCol;
}
