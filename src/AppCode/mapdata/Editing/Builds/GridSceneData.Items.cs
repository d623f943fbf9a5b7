namespace GameEngine.SceneNS;

/// <summary>All buildings and resource points in one table.</summary>
public sealed partial class GridSceneData
{
    /// <summary>Made when asked for, until one of them changes.</summary>
    private Dictionary<int, EditorGridItemInfo>? editor_item_dic;
    private List<EditorGridItemInfo>? editor_item_list;

    /// <summary>By cell. A building hides the resource point under it.</summary>
    public Dictionary<int, EditorGridItemInfo> GetEditorItemDic()
    {
        if (editor_item_dic != null)
            return editor_item_dic;

        editor_item_dic = [];
        foreach (var points in grid_res_dic.Values)
        {
            foreach (var (cell, point) in points)
                editor_item_dic[cell] = new EditorGridItemInfo(cell, point);
        }

        foreach (var (cell, build) in grid_build_dic)
            editor_item_dic[cell] = new EditorGridItemInfo(cell, build);
        return editor_item_dic;
    }

    public List<EditorGridItemInfo> GetEditorItemList() => editor_item_list ??= [.. GetEditorItemDic().Values];

    private void DropItems()
    {
        editor_item_dic = null;
        editor_item_list = null;
    }

    private bool HasItem(int cell) => grid_build_dic.ContainsKey(cell) || grid_res_dic.Values.Any(points => points.ContainsKey(cell));
}
