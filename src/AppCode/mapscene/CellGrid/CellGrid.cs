namespace GameEngine.SceneNS;

/// <summary>
/// A flat grid with colored cells, which reports pointer events. It extends from -0.5 to 0.5 on its object's x and y axes, so the object's
/// scale is the grid's size. Cell indices go row by row.
/// </summary>
public sealed partial class CellGrid : Component, IStep, ILateStep
{
    private const int NoCell = -1;

    private CellShape _shape = new(GridTopology.Square);
    private int _rows;
    private int _cols;

    /// <summary>The color of each cell. Transparent cells are hidden.</summary>
    private Color[] _colors = [];

    public void SetTopology(GridTopology topology)
    {
        _shape = new CellShape(topology);
        _pieces = null;
        _isStale = true;
    }

    /// <summary>Sets the grid's size and clears all colors, because the cells' indices change.</summary>
    public void SetSize(int rows, int cols)
    {
        (_rows, _cols) = (rows, cols);
        _colors = new Color[rows * cols];
        _isStale = true;
    }

    /// <summary>Returns the index of a cell. Rows and columns are clamped to the grid.</summary>
    public int GetCellIndex(int row, int col) =>
        Math.Max(0, Math.Min(row, _rows - 1)) * _cols + Math.Max(0, Math.Min(col, _cols - 1));

    public GridRCInfo GetCell(int index) => new(index / _cols, index % _cols);

    public void SetCellColor(int index, Color color)
    {
        if ((uint)index >= (uint)_colors.Length)
            return;

        _colors[index] = color;
        _isStale = true;
    }

    public void ClearTerritories()
    {
        Array.Clear(_colors);
        _isStale = true;
    }
}
