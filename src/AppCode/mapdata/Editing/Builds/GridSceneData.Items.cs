namespace GameEngine.SceneNS;

// A combined table of all buildings and resource points.
public sealed partial class GridSceneData
{
    /// <summary>Created on demand and discarded when an item changes.</summary>
    private Dictionary<int, EditorGridItemInfo>? _itemsByCell;
    private List<EditorGridItemInfo>? _items;

    /// <summary>
    /// Returns all items by RC index. If a cell has a building and a resource point, the table only contains the building.
    /// </summary>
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

    private void InvalidateItems()
    {
        _itemsByCell = null;
        _items = null;
    }

    private bool HasItem(int cell) => grid_build_dic.ContainsKey(cell) || grid_res_dic.Values.Any(points => points.ContainsKey(cell));
}
