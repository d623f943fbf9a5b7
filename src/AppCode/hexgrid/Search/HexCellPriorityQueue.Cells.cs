namespace GameEngine.SceneNS;

// The nodes of the cells that the search has reached.
public sealed partial class HexCellPriorityQueue
{
    private const int PageBits = 8;
    private const int PageSize = 1 << PageBits;

    /// <summary>Where the page of each <see cref="PageSize"/> RC indices begins; 0 when the search has reached none of them.</summary>
    private readonly int[] _pages = new int[(GridSceneDefine.IndexCount >> PageBits) + 1];

    /// <summary>
    /// Pages with the places of their cells' nodes; the first one stands for all that are missing. They are never cleared: a
    /// place counts only when a node with that index is there.
    /// </summary>
    private int[] _places = new int[64 * PageSize];

    /// <summary>The entries of <see cref="_pages"/> that are set.</summary>
    private readonly List<int> _usedPages = [];
    private readonly Dictionary<int, int> _cellsOutside = [];
    private HexCell[] _cells = new HexCell[1024];
    private int _cellCount;

    /// <summary>The node at a place, until the next one is added.</summary>
    public ref HexCell this[int cell] => ref _cells[cell];

    /// <summary>The place of a cell's node; none when the search has not reached it.</summary>
    public int GetCacheHexCell(int rc_index)
    {
        var cell = (uint)rc_index < GridSceneDefine.IndexCount
            ? _places[_pages[rc_index >> PageBits] + (rc_index & PageSize - 1)]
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
            PlaceOf(cell.RCIndex) = _cellCount;
        else
            _cellsOutside[cell.RCIndex] = _cellCount;
        return _cellCount++;
    }

    private ref int PlaceOf(int rc_index)
    {
        ref var page = ref _pages[rc_index >> PageBits];
        if (page == 0)
        {
            _usedPages.Add(rc_index >> PageBits);
            page = _usedPages.Count * PageSize;
            if (page == _places.Length)
                Array.Resize(ref _places, page * 2);
        }

        return ref _places[page + (rc_index & PageSize - 1)];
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
