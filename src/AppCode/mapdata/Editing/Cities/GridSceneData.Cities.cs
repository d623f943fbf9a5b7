using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Moves cities and edits their territory. Without a template, the territory is divided among the city's gates. Scripts are notified when a
// city is added or moved.
public sealed partial class GridSceneData
{
    /// <summary>Cities of this type and above have two gates.</summary>
    private const int FirstCityTypeWithTwoGates = 5;

    /// <summary>Only cities of this type have models that can be moved to other cells of their territory.</summary>
    private const int CityTypeWithModels = 7;

    /// <summary>Maximum distance from the city's center for cells that are added by hand.</summary>
    private const int MaxTerritoryDistance = 6;

    /// <summary>
    /// Replaces a city's territory with all cells within a distance. Distance 1 is treated as distance 2, but leaves out one cell.
    /// </summary>
    public void SetNpcCityOwnRcByRange(int cfg_id, int range)
    {
        if (FindCity(cfg_id) is not { } city)
            return;

        var offsets = HexNeighbors.GetRange(Vector3i.zero, range == 1 ? 2 : range);
        DivideTerritory(city, range == 1 ? offsets.Where(static offset => offset != new Vector3i(0, -2, 2)) : offsets, useTwoGates: false);
    }

    /// <summary>Redistributes a city's cells among its gates.</summary>
    public void SetNpcCityOwnRcSplit(int cfg_id, int city_type)
    {
        if (FindCity(cfg_id) is not { } city)
            return;

        var center = HexCoordinates.IndexToHex(city.rc_index);
        var cells = (city.split_owns_array ?? []).SelectMany(static cells => cells);
        var offsets = cells.Select(cell => HexCoordinates.IndexToHex(cell) - center);
        DivideTerritory(city, [.. offsets], useTwoGates: city_type >= FirstCityTypeWithTwoGates);
    }

    /// <summary>Assigns a cell to a gate and makes it the gate's center.</summary>
    public void AddNpcCityOwnRc(int cfg_id, int change_rc, int split_order)
    {
        if (FindCity(cfg_id) is not { } city)
            return;

        if (HexCoordinates.HexDistanceByRCIndex(city.rc_index, change_rc) > MaxTerritoryDistance)
        {
            GameLogger.Error("占地距离不能大于中心6格");
            return;
        }

        if (city.split_owns_array is not { } gates || city.split_centers is not { } centers || (uint)split_order >= gates.Length)
        {
            GameLogger.Error("不存在对应的城门");
            return;
        }

        ClearOwns(city);
        RemoveFromGates(gates, centers, change_rc);
        gates[split_order].Add(change_rc);
        centers[split_order] = change_rc;
        UpdateOwners(city);
    }

    public void RemoveNpcCityOwnRC(int cfg_id, int change_rc)
    {
        if (FindCity(cfg_id) is not { } city)
            return;

        if (change_rc == city.rc_index)
        {
            GameLogger.Error("中心地块不可被移除");
            return;
        }

        if (!OwnsCell(city, change_rc))
            return;

        ClearOwns(city);
        RemoveFromGates(city.split_owns_array!, city.split_centers!, change_rc);
        UpdateOwners(city);
    }

    /// <summary>
    /// Moves one of a city's two models to a cell of its territory. Returns false if the city's type doesn't allow this, or if the cell
    /// isn't part of the territory.
    /// </summary>
    /// <param name="obj_order">1 for the first model, any other value for the second.</param>
    public bool SetNpcCityObjRC(int cfg_id, int obj_order, int change_rc)
    {
        if (FindCity(cfg_id) is not { g_city_type: CityTypeWithModels } city || !OwnsCell(city, change_rc))
            return false;

        if (obj_order == 1)
            city.prefab_rc1 = change_rc;
        else
            city.prefab_rc2 = change_rc;
        return true;
    }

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
            RemoveFromBlocksInRange(city);
            city.rc_index = rc_index;
        }
        else
        {
            ClearOwns(city);
            city.ChangeRCIndex(rc_index);
            AddOwns(city, cfg_id);
        }

        grid_rc_npccity_dic.GetOrAdd(GridSceneDefine.CalcObjRC(rc_index))[rc_index] = cfg_id;
        LuaScriptMgr.CallFunctionSafely("GridSceneMgr.NpcCityAddFunc", cfg_id, rc_index);
        if (city.use_template)
            AddToBlocksInRange(city);
    }

    /// <summary>
    /// Must be called when a city has stopped using a template. Removes the city from the blocks within the template's range.
    /// </summary>
    public void RefrashNpcCityUseTemplate(int cfg_id)
    {
        if (GetNpcCityData(cfg_id) is { use_template: false } city)
            RemoveFromBlocksInRange(city);
    }

    /// <summary>Removes the owner of each cell in a city's territory, even if the owner is another city.</summary>
    public void ClearOwns(GridNpcCityData city_data)
    {
        foreach (var cells in city_data.split_owns_array ?? [])
        {
            foreach (var cell in cells)
                npccity_owns_dic.Remove(cell);
        }
    }

    /// <summary>Makes a city the owner of all cells in its territory, except for cells that already have an owner.</summary>
    public void AddOwns(GridNpcCityData city_data, int cfg_id)
    {
        for (var gate = 0; gate < city_data.split_owns_array?.Length; gate++)
        {
            var center = city_data.split_centers?[gate];
            foreach (var cell in city_data.split_owns_array[gate])
                npccity_owns_dic.TryAdd(cell, cfg_id * 100 + gate * 10 + (cell == center ? 1 : 0));
        }
    }

    private static bool OwnsCell(GridNpcCityData city, int cell) =>
        city.split_owns_array?.Any(cells => cells.Contains(cell)) == true;

    private static void RemoveFromGates(List<int>[] gates, int[] centers, int cell)
    {
        for (var i = 0; i < gates.Length; i++)
        {
            gates[i].RemoveAll(other => other == cell);
            if (centers[i] == cell)
                centers[i] = 0;
        }
    }

    /// <summary>
    /// Replaces a city's territory with the cells at the given offsets from the city's center. The most suitable cell of each gate becomes
    /// the gate's center.
    /// </summary>
    /// <param name="useTwoGates">Whether only the first two gates get cells.</param>
    private void DivideTerritory(GridNpcCityData city, IEnumerable<Vector3i> cellOffsets, bool useTwoGates)
    {
        InitSplitMap();
        ClearOwns(city);
        var gates = city.split_owns_array = [[], [], [], []];
        var centers = city.split_centers = new int[gates.Length];
        var best = new int[gates.Length];
        var center = HexCoordinates.IndexToHex(city.rc_index);
        foreach (var offset in cellOffsets)
        {
            var gate = split_map.GetValueOrDefault(offset) / (useTwoGates ? 2 : 1);
            var cell = HexCoordinates.HexToRCIndex(center + offset);
            gates[gate].Add(cell);
            var fitness = split_center_map.GetValueOrDefault(offset, 1);
            if (fitness > best[gate])
                (best[gate], centers[gate]) = (fitness, cell);
        }

        UpdateOwners(city);
    }

    private void UpdateOwners(GridNpcCityData city)
    {
        city.DoSort();
        AddOwns(city, city.cfg_id);
    }

    private GridNpcCityData? FindCity(int cityId)
    {
        var city = GetNpcCityData(cityId);
        if (city == null)
            GameLogger.Error("no data");
        return city;
    }

    private static GridNpcCityData CreateCity(int cityId, int cell) => new()
    {
        cfg_id = cityId,
        rc_index = cell,
        prefab_id1 = 1,
        split_owns_array = [GridNpcCityData.CreateInitialTerritory(cell), [], [], []],
        split_centers = [cell, 0, 0, 0],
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

            LuaScriptMgr.CallFunctionSafely("GridSceneMgr.NpcCityDelFunc", id, cell);
            cities.Remove(cell);
            break;
        }

        if (cities.Count == 0)
            grid_rc_npccity_dic.Remove(key);
    }

    /// <summary>Adds a city to all blocks within its template's range.</summary>
    private void AddToBlocksInRange(GridNpcCityData city)
    {
        foreach (var key in city.CalcRangeObjRC() ?? [])
            editor_grid_rc_npccity_dic.GetOrAdd(key).Add(city);
    }

    private void RemoveFromBlocksInRange(GridNpcCityData city)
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
