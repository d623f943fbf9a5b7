namespace GameEngine.SceneNS;

// All buildings and resource points in one table.
public sealed partial class GridSceneData
{
    /// <summary>Made when asked for, until one of them changes.</summary>
    private Dictionary<int, EditorGridItemInfo>? _itemsByCell;
    private List<EditorGridItemInfo>? _items;

    /// <summary>By cell. A building hides the resource point under it.</summary>
    public Dictionary<int, EditorGridItemInfo> GetEditorItemDic()
    {
        if (_itemsByCell != null)
            return _itemsByCell;

        _itemsByCell = [];
        foreach (var points in grid_res_dic.Values)
        {
            foreach (var (cell, point) in points)
                _itemsByCell[cell] = new EditorGridItemInfo(cell, point);
        }

        foreach (var (cell, build) in grid_build_dic)
            _itemsByCell[cell] = new EditorGridItemInfo(cell, build);
        return _itemsByCell;
    }

    public List<EditorGridItemInfo> GetEditorItemList() => _items ??= [.. GetEditorItemDic().Values];

    private void DropItems()
    {
        _itemsByCell = null;
        _items = null;
    }

    private bool HasItem(int cell) => grid_build_dic.ContainsKey(cell) || grid_res_dic.Values.Any(points => points.ContainsKey(cell));
}
