namespace GameEngine.SceneNS;

/// <summary>The nodes of the cells that the search has reached.</summary>
public sealed partial class HexCellPriorityQueue
{
    /// <summary>
    /// Where each RC index of a map has its node. It is never cleared: a place counts only when a node with that index is
    /// there. So the memory of cells that no search reaches is never touched.
    /// </summary>
    private readonly int[] hex_cell_cache_dict = GC.AllocateUninitializedArray<int>(GridSceneDefine.IndexCount);
    private readonly Dictionary<int, int> _cellsOutside = [];
    private HexCell[] _cells = new HexCell[1024];
    private int _cellCount;

    /// <summary>The node at a place, until the next one is added.</summary>
    public ref HexCell this[int cell] => ref _cells[cell];

    /// <summary>The place of a cell's node; none when the search has not reached it.</summary>
    public int GetCacheHexCell(int rc_index)
    {
        var cell = (uint)rc_index < GridSceneDefine.IndexCount
            ? hex_cell_cache_dict[rc_index]
            : _cellsOutside.GetValueOrDefault(rc_index, HexCell.None);
        return (uint)cell < (uint)_cellCount && _cells[cell].RCIndex == rc_index ? cell : HexCell.None;
    }

    /// <summary>Makes the node of a cell that has none.</summary>
    public int AddCacheHexCell(int row, int col)
    {
        if (_cellCount == _cells.Length)
            Array.Resize(ref _cells, _cellCount * 2);

        ref var cell = ref _cells[_cellCount];
        cell = new HexCell(row, col);
        if ((uint)cell.RCIndex < GridSceneDefine.IndexCount)
            hex_cell_cache_dict[cell.RCIndex] = _cellCount;
        else
            _cellsOutside[cell.RCIndex] = _cellCount;
        return _cellCount++;
    }

    private void ClearCells()
    {
        _cellsOutside.Clear();
        _cellCount = 0;
    }
}
