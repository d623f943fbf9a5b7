namespace GameEngine.SceneNS;

// The nodes of all visited cells.
public sealed partial class HexCellPriorityQueue
{
    private const int PageBits = 8;
    private const int PageSize = 1 << PageBits;

    /// <summary>
    /// Maps each block of <see cref="PageSize"/> RC indices to the start of its page in
    /// <see cref="_nodeIndices"/>; 0 if no cell of the block was visited.
    /// </summary>
    private readonly int[] _pages = new int[(GridSceneDefine.IndexCount >> PageBits) + 1];

    /// <summary>
    /// Pages with the node index of each cell. The first page is shared by all blocks without visited cells. Pages are never cleared, so an
    /// index is only valid if the node has the right RC index.
    /// </summary>
    private int[] _nodeIndices = new int[64 * PageSize];

    /// <summary>The indices of all entries in <see cref="_pages"/> that are in use.</summary>
    private readonly List<int> _usedPages = [];
    private readonly Dictionary<int, int> _cellsOutside = [];
    private HexCell[] _cells = new HexCell[1024];
    private int _cellCount;

    /// <summary>References a node. The reference is valid until another node is added.</summary>
    public ref HexCell this[int cell] => ref _cells[cell];

    /// <summary>Returns the index of a cell's node, or <see cref="HexCell.None"/> if the search hasn't visited the cell.</summary>
    public int GetCacheHexCell(int rc_index)
    {
        var cell = (uint)rc_index < GridSceneDefine.IndexCount
            ? _nodeIndices[_pages[rc_index >> PageBits] + (rc_index & PageSize - 1)]
            : _cellsOutside.GetValueOrDefault(rc_index, HexCell.None);
        return (uint)cell < (uint)_cellCount && _cells[cell].RCIndex == rc_index ? cell : HexCell.None;
    }

    /// <summary>Adds a node for a cell that has none, and returns its index.</summary>
    public int AddCacheHexCell(int row, int col)
    {
        if (_cellCount == _cells.Length)
            Array.Resize(ref _cells, _cellCount * 2);

        ref var cell = ref _cells[_cellCount];
        cell = new HexCell(row, col);
        if ((uint)cell.RCIndex < GridSceneDefine.IndexCount)
            NodeIndexOf(cell.RCIndex) = _cellCount;
        else
            _cellsOutside[cell.RCIndex] = _cellCount;
        return _cellCount++;
    }

    private ref int NodeIndexOf(int rc_index)
    {
        ref var page = ref _pages[rc_index >> PageBits];
        if (page == 0)
        {
            _usedPages.Add(rc_index >> PageBits);
            page = _usedPages.Count * PageSize;
            if (page == _nodeIndices.Length)
                Array.Resize(ref _nodeIndices, page * 2);
        }

        return ref _nodeIndices[page + (rc_index & PageSize - 1)];
    }

    private void ClearCells()
    {
        foreach (var page in _usedPages)
            _pages[page] = 0;
        _usedPages.Clear();
        _cellsOutside.Clear();
        _cellCount = 0;
    }
}
