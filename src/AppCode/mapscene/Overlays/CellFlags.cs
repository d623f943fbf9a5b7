using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

/// <summary>Which cells of a window, and of some rings around it, belong to a set: faster to ask than the set itself.</summary>
/// <param name="rings">Cells around the window whose flags are known.</param>
internal sealed class CellFlags(int rings)
{
    private bool[] _flags = [];
    private CellWindow _window;
    private int _cols;

    /// <param name="place">Of a cell, as <see cref="PlaceOf"/> tells it.</param>
    public bool this[int place] => _flags[place];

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

    public int PlaceOf(int row, int col) => (row - _window.MinRow + rings) * _cols + col - _window.MinCol + rings;

    /// <summary>A bit for each edge of a cell over which a cell of the set lies.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public int Around(int place, int col)
    {
        var found = 0;
        var steps = HexShape.Steps(col);
        for (var edge = 0; edge < steps.Length; edge++)
            found |= _flags[place + steps[edge].x * _cols + steps[edge].y] ? 1 << edge : 0;
        return found;
    }

    /// <summary>How far the neighbour over an edge lies from a cell of a column.</summary>
    public int StepOver(int edge, int col)
    {
        var step = HexShape.Steps(col)[edge];
        return step.x * _cols + step.y;
    }
}
