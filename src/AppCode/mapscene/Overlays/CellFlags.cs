using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

/// <summary>Copies a set of cells to an array, in which lookups are faster. Only includes the cells in and around a window.</summary>
/// <param name="rings">The width of the area around the window, in cells.</param>
internal sealed class CellFlags(int rings)
{
    private bool[] _flags = [];
    private CellWindow _window;
    private int _cols;

    /// <summary>Whether the set contains the cell with an index from <see cref="IndexOf"/>.</summary>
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
        for (var row = window.StartRow - rings; row < window.EndRow + rings; row++)
        {
            for (var col = window.StartCol - rings; col < window.EndCol + rings; col++)
                _flags[next++] = cells.Contains(GridSceneDefine.GetDataIDByRC(row, col));
        }
    }

    public int IndexOf(int row, int col) => (row - _window.StartRow + rings) * _cols + col - _window.StartCol + rings;

    /// <summary>Returns a bit mask of the edges across which a cell's neighbor belongs to the set.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public int GetNeighborMask(int index, int col)
    {
        var mask = 0;
        var offsets = HexShape.GetNeighborOffsets(col);
        for (var edge = 0; edge < offsets.Length; edge++)
            mask |= _flags[index + offsets[edge].x * _cols + offsets[edge].y] ? 1 << edge : 0;
        return mask;
    }

    /// <summary>The difference between the indices of a cell and of its neighbor across an edge.</summary>
    public int GetNeighborOffset(int edge, int col)
    {
        var offset = HexShape.GetNeighborOffsets(col)[edge];
        return offset.x * _cols + offset.y;
    }
}
