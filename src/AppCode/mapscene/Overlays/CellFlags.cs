using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

/// <summary>Copies a set of cells to an array, in which lookups are faster. Only includes the cells in and around a window.</summary>
/// <param name="rings">The width of the area around the window, in cells.</param>
internal sealed class CellFlags(int rings)
{
    private bool[] _flags = [];
    private CellWindow _window;
    private int _cols;

    /// <param name="index">A cell's index, from <see cref="IndexOf"/>.</param>
    public bool this[int index] => _flags[index];

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Read(in CellWindow window, HashSet<int> cells)
    {
        _window = window;
        _cols = window.Cols + 2 * rings;
        var size = _cols * (window.Rows + 2 * rings);
        if (_flags.Length < size)
            _flags = new bool[size];

        var next = 0;
        for (var row = window.MinRow - rings; row < window.MaxRow + rings; row++)
        {
            for (var col = window.MinCol - rings; col < window.MaxCol + rings; col++)
                _flags[next++] = cells.Contains(GridSceneDefine.GetDataIDByRC(row, col));
        }
    }

    public int IndexOf(int row, int col) => (row - _window.MinRow + rings) * _cols + col - _window.MinCol + rings;

    /// <summary>Returns a bit mask of the edges across which a cell's neighbor belongs to the set.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public int GetNeighborMask(int index, int col)
    {
        var found = 0;
        var steps = HexShape.GetNeighborOffsets(col);
        for (var edge = 0; edge < steps.Length; edge++)
            found |= _flags[index + steps[edge].x * _cols + steps[edge].y] ? 1 << edge : 0;
        return found;
    }

    /// <summary>The difference between the indices of a cell and of its neighbor across an edge.</summary>
    public int GetNeighborOffset(int edge, int col)
    {
        var step = HexShape.GetNeighborOffsets(col)[edge];
        return step.x * _cols + step.y;
    }
}
