using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

/// <summary>Copies a set of cells to an array, in which lookups are faster. Only includes the cells in and around a window.</summary>
/// <param name="margin">The width of the area around the window, in cells.</param>
internal sealed class CellLookup(int margin)
{
    private bool[] _cellFlags = [];
    private CellWindow _window;
    private int _columnCount;

    /// <summary>Whether the set contains the cell with an index from <see cref="IndexOf"/>.</summary>
    public bool this[int index] => _cellFlags[index];

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Rebuild(in CellWindow window, HashSet<int> cells)
    {
        _window = window;
        _columnCount = window.ColumnCount + 2 * margin;
        var size = _columnCount * (window.RowCount + 2 * margin);
        if (_cellFlags.Length < size)
            _cellFlags = new bool[size];

        var next = 0;
        for (var row = window.StartRow - margin; row < window.EndRow + margin; row++)
        {
            for (var col = window.StartCol - margin; col < window.EndCol + margin; col++)
                _cellFlags[next++] = cells.Contains(GridSceneDefine.GetDataIDByRC(row, col));
        }
    }

    public int IndexOf(int row, int col) => (row - _window.StartRow + margin) * _columnCount + col - _window.StartCol + margin;

    /// <summary>Returns a bit for each edge of a cell, which is set if the neighbor on that side belongs to the set.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public int GetNeighborMask(int index, int col)
    {
        var mask = 0;
        var offsets = HexShape.GetNeighborOffsets(col);
        for (var edge = 0; edge < offsets.Length; edge++)
            mask |= _cellFlags[index + offsets[edge].x * _columnCount + offsets[edge].y] ? 1 << edge : 0;
        return mask;
    }

    /// <summary>Returns the number to add to a cell's index to get the index of its neighbor across an edge.</summary>
    public int GetNeighborIndexOffset(int edge, int col)
    {
        var offset = HexShape.GetNeighborOffsets(col)[edge];
        return offset.x * _columnCount + offset.y;
    }
}
