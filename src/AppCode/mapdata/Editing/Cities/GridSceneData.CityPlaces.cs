namespace GameEngine.SceneNS;

// Where cities stand. The scripts hear of each that comes or moves.
public sealed partial class GridSceneData
{
    /// <summary>Moves a city with its territory. An unknown one is made, with the cells around its centre.</summary>
    public void SetNpcCityPos(int cfg_id, int rc_index)
    {
        if (grid_npccity_dic.TryGetValue(cfg_id, out var city))
            LeaveBlock(city);
        else
            grid_npccity_dic.Add(cfg_id, city = MakeCity(cfg_id, rc_index));

        if (city.use_template)
        {
            LeaveRange(city);
            city.rc_index = rc_index;
        }
        else
        {
            ClearOwns(city);
            city.ChangeRCIndex(rc_index);
            AddOwns(city, cfg_id);
        }

        grid_rc_npccity_dic.GetOrMake(GridSceneDefine.CalcObjRC(rc_index))[rc_index] = cfg_id;
        LuaScriptMgr.Tell("GridSceneMgr.NpcCityAddFunc", cfg_id, rc_index);
        if (city.use_template)
            EnterRange(city);
    }

    /// <summary>To be called when a city no longer has its shape from a template.</summary>
    public void RefrashNpcCityUseTemplate(int cfg_id)
    {
        if (GetNpcCityData(cfg_id) is { use_template: false } city)
            LeaveRange(city);
    }

    private static GridNpcCityData MakeCity(int cfg_id, int rc_index) => new()
    {
        cfg_id = cfg_id,
        rc_index = rc_index,
        prefab_id1 = 1,
        split_owns_array = [GridNpcCityData.FirstLandOf(rc_index), [], [], []],
        split_centers = [rc_index, 0, 0, 0],
    };

    private void LeaveBlock(GridNpcCityData city)
    {
        var key = GridSceneDefine.CalcObjRC(city.rc_index);
        if (!grid_rc_npccity_dic.TryGetValue(key, out var cities))
            return;

        foreach (var (cell, id) in cities)
        {
            if (id != city.cfg_id)
                continue;

            LuaScriptMgr.Tell("GridSceneMgr.NpcCityDelFunc", id, cell);
            cities.Remove(cell);
            break;
        }

        if (cities.Count == 0)
            grid_rc_npccity_dic.Remove(key);
    }

    /// <summary>Lists a city in the blocks that its template reaches.</summary>
    private void EnterRange(GridNpcCityData city)
    {
        foreach (var key in city.CalcRangeObjRC() ?? [])
            editor_grid_rc_npccity_dic.GetOrMake(key).Add(city);
    }

    private void LeaveRange(GridNpcCityData city)
    {
        foreach (var key in city.CalcRangeObjRC() ?? [])
        {
            if (!editor_grid_rc_npccity_dic.TryGetValue(key, out var cities))
                continue;

            var place = cities.FindIndex(other => other.cfg_id == city.cfg_id);
            if (place >= 0)
                cities.RemoveAt(place);
            if (cities.Count == 0)
                editor_grid_rc_npccity_dic.Remove(key);
        }
    }
}
