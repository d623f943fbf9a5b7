namespace GameEngine.SceneNS;

/// <summary>What the scripts hear of the blocks. Binding a callback tells nothing of what is there already.</summary>
internal sealed partial class GridTerrain
{
    /// <summary>The blocks whose resource points and states were told, and the cells of the cities that were.</summary>
    private readonly HashSet<int> _res_func_dic = [];
    private readonly HashSet<int> _logic_func_dic = [];
    private readonly HashSet<int> _rc_npccity_func_dic = [];

    /// <summary>Filled anew for each block.</summary>
    private readonly Vector3[] res_ret_list = new Vector3[GridSceneDefine.obj_update_rc * GridSceneDefine.obj_update_rc];

    private GridObjChangeFunc? _luaobj_add_func;
    private GridObjChangeFunc? _luaobj_del_func;
    private GridObjChangeFunc? _npccity_add_func;
    private GridObjChangeFunc? _npccity_del_func;
    private GridObjChangeFunc? _data_add_func;
    private GridObjChangeFunc? _data_del_func;
    private GridResDataPush? _resdata_push_func;
    private GridObjChangeFunc? _logic_change_func;

    public void BindChangeFunc_Obj(GridObjChangeFunc? obj_add_func, GridObjChangeFunc? obj_del_func) =>
        (_luaobj_add_func, _luaobj_del_func) = (obj_add_func, obj_del_func);

    public void BindChangeFunc_NPCCity(GridObjChangeFunc? npccity_add_func, GridObjChangeFunc? npccity_del_func) =>
        (_npccity_add_func, _npccity_del_func) = (npccity_add_func, npccity_del_func);

    public void BindChangeFunc_Data(GridObjChangeFunc? data_add_func, GridObjChangeFunc? data_del_func) =>
        (_data_add_func, _data_del_func) = (data_add_func, data_del_func);

    public void BindChangeFunc_ResData(GridResDataPush? resdata_push_func) => _resdata_push_func = resdata_push_func;

    public void BindChangeFunc_Logic(GridObjChangeFunc? logic_change_func) => _logic_change_func = logic_change_func;

    /// <summary>The resource points of a block's cells; the list is the same one each time.</summary>
    public Vector3[] GetGridResInfo(int row, int col)
    {
        const int size = GridSceneDefine.obj_update_rc;
        for (var i = 0; i < res_ret_list.Length && _scene_data != null; i++)
        {
            _scene_data.GetResInfoByRC(row * size + i / size, col * size + i % size, out res_ret_list[i]);
        }

        return res_ret_list;
    }

    private void AddGridItem_ResData(int key, int row, int col)
    {
        // The callback before this one may have left the map.
        if (_scene_data != null && _res_func_dic.Add(key))
            _resdata_push_func?.Invoke(row, col, GetGridResInfo(row, col));
    }

    private void AddGridItem_EditorLogic(int key, int row, int col)
    {
        if (_editorUse && _logic_func_dic.Add(key))
            _logic_change_func?.Invoke(row, col);
    }

    private void AddGridItem_NpcCity(int key)
    {
        if (CitiesOf(key) is not { } cities)
            return;

        foreach (var (cell, id) in cities)
        {
            // The callback before this one may have moved the view on.
            if (_npccity_add_func != null && _cityWindow.Told.Contains(key) && _rc_npccity_func_dic.Add(cell))
                _npccity_add_func(id, cell);
        }
    }

    private void DelGridItem_NpcCity(int key)
    {
        if (CitiesOf(key) is not { } cities)
            return;

        foreach (var (cell, id) in cities)
        {
            if (_npccity_del_func != null && _rc_npccity_func_dic.Remove(cell))
                _npccity_del_func(id, cell);
        }
    }

    /// <summary>The configuration ids of a block's cities, by their cell.</summary>
    private Dictionary<int, int>? CitiesOf(int key) => _scene_data?.grid_rc_npccity_dic.GetValueOrDefault(key);
}
