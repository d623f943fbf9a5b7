namespace GameEngine.SceneNS;

// Positions of cities. Scripts are notified when a city is added or moved.
public sealed partial class GridSceneData
{
    /// <summary>
    /// Moves a city with its territory. If the city doesn't exist, it is created with the cells around its center as its territory.
    /// </summary>
    public void SetNpcCityPos(int cfg_id, int rc_index)
    {
        if (grid_npccity_dic.TryGetValue(cfg_id, out var city))
            RemoveFromBlock(city);
        else
            grid_npccity_dic.Add(cfg_id, city = CreateCity(cfg_id, rc_index));

        if (city.use_template)
        {
            RemoveFromRange(city);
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
            AddToRange(city);
    }

    /// <summary>
    /// Must be called when a city has stopped using a template. Removes the city from the blocks within the template's range.
    /// </summary>
    public void RefrashNpcCityUseTemplate(int cfg_id)
    {
        if (GetNpcCityData(cfg_id) is { use_template: false } city)
            RemoveFromRange(city);
    }

    private static GridNpcCityData CreateCity(int cfg_id, int rc_index) => new()
    {
        cfg_id = cfg_id,
        rc_index = rc_index,
        prefab_id1 = 1,
        split_owns_array = [GridNpcCityData.FirstLandOf(rc_index), [], [], []],
        split_centers = [rc_index, 0, 0, 0],
    };

    private void RemoveFromBlock(GridNpcCityData city)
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

    /// <summary>Adds a city to all blocks within its template's range.</summary>
    private void AddToRange(GridNpcCityData city)
    {
        foreach (var key in city.CalcRangeObjRC() ?? [])
            editor_grid_rc_npccity_dic.GetOrMake(key).Add(city);
    }

    private void RemoveFromRange(GridNpcCityData city)
    {
        foreach (var key in city.CalcRangeObjRC() ?? [])
        {
            if (!editor_grid_rc_npccity_dic.TryGetValue(key, out var cities))
                continue;

            var index = cities.FindIndex(other => other.cfg_id == city.cfg_id);
            if (index >= 0)
                cities.RemoveAt(index);
            if (cities.Count == 0)
                editor_grid_rc_npccity_dic.Remove(key);
        }
    }
}
