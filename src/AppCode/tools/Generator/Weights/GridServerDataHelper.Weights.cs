using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Raises the weights of cells, and makes random choices by weight.
public sealed partial class GridServerDataHelper
{
    private const int BlockedWeight = WeightTable.BlockedWeight;

    /// <summary>Ports, passes and ferries have higher types.</summary>
    private const int LastTerritorialCityType = 4;

    private const int CityRange = 10;

    private static int FoundationRange => GetItemRange(GridSceneDefine.MAIN_TYPE_NEUTRAL_BUILD, GridSceneData.FoundationSubType + 1);

    /// <summary>Raises the weights around a cell within a single state.</summary>
    /// <param name="filter_add">Whether only the largest weight counts where ranges overlap. Otherwise, the weights add up.</param>
    internal static void ChangeRangeWeight(
        StateGenerateInfo state, int r, int c, int min_range, int max_range, int fix_weight, bool filter_add)
    {
        var cells = state.weight_info_dic;
        foreach (var offset in RangeOffsets.GetOffsets(c, min_range, max_range))
        {
            var index = cells.IndexOf(r + offset.x, c + offset.y);
            if (index >= 0)
                cells.RaiseWeight(index, fix_weight, filter_add);
        }
    }

    /// <summary>Raises the weights around a cell in all states.</summary>
    internal void ChangeRangeWeightEx(int r, int c, int min_range, int max_range, int fix_weight, bool filter_add)
    {
        foreach (var offset in RangeOffsets.GetOffsets(c, min_range, max_range))
        {
            if (FindState(r + offset.x, c + offset.y)?.weight_info_dic is not { } cells)
                continue;

            var index = cells.IndexOf(r + offset.x, c + offset.y);
            if (index >= 0)
                cells.RaiseWeight(index, fix_weight, filter_add);
        }
    }

    private void ChangeRangeWeightEx(int rc_index, int min_range, int max_range, int fix_weight, bool filter_add)
    {
        GridSceneDefine.GetRC(rc_index, out var row, out var col);
        ChangeRangeWeightEx(row, col, min_range, max_range, fix_weight, filter_add);
    }

    /// <summary>Whether a cell is at the edge of its state or of the map.</summary>
    internal bool IsFilterRC(int r, int c, int comp_state)
    {
        foreach (var neighbor in HexNeighbors.GetDistRC(r, c, 1))
        {
            // Cells outside the map have state 0, which also counts as another state.
            Map.GetSubStateByRC(neighbor.x, neighbor.y, out var state, out _);
            if (state != comp_state)
                return true;
        }

        return false;
    }

    /// <summary>The first stage: determines the cells of each state, and which of them have to stay free.</summary>
    /// <param name="clear_born_road">Whether to block roads, and all cells on which players can't start.</param>
    /// <param name="overwrite_flag">Whether to ignore buildings and resource points that were placed by hand.</param>
    internal void StepCalcState(bool clear_born_road, bool overwrite_flag)
    {
        RegisterCells(clear_born_road);
        for (var row = 0; row < Map.scene_size; row++)
        {
            for (var col = 0; col < Map.scene_size; col++)
            {
                if (FindState(row, col) is { } state)
                    RaiseWeightsAround(state, row, col, clear_born_road, overwrite_flag);
            }
        }
    }

    /// <summary>Returns a random number from min to max, inclusive.</summary>
    internal static int GetRangeRandom(int uid, int min, int max) =>
        min + (int)MathF.Ceiling(GetRandomPercent(uid, 0) * (max - min + 1) / 100f) - 1;

    /// <summary>Returns a random number for a cell, from min to max, inclusive.</summary>
    internal static int GetCommonRandom(int r, int c, int fix_value, int min, int max) =>
        GetRangeRandom(c * 7 + r * 113 + fix_value, min, max);

    /// <summary>Chooses an index by weight. Returns -1 if no index is available.</summary>
    /// <param name="filter_cnt">How often each index can still be chosen; null for no limit.</param>
    internal static int GetWeightRandom(int uid, int[] weight_arr, int[]? filter_cnt)
    {
        if (filter_cnt != null && filter_cnt.Length != weight_arr.Length)
            return -1;

        var sum = 0;
        for (var i = 0; i < weight_arr.Length; i++)
            sum += WeightAt(i);

        var drawn = GetRandomPercent(uid, 0);
        for (int i = 0, total = 0; i < weight_arr.Length; i++)
        {
            total += WeightAt(i);
            if (WeightAt(i) != 0 && GetPercent(total, sum) >= drawn)
                return i;
        }

        return -1;

        int WeightAt(int i) => filter_cnt == null || filter_cnt[i] > 0 ? weight_arr[i] : 0;
    }

    /// <summary>Chooses a value (X) by its weight (Y). Returns 0 if there are no weights.</summary>
    internal static int GetWeightRandom(int uid, List<Vector2i> weight_arr)
    {
        var sum = 0;
        foreach (var pair in weight_arr)
            sum += pair.y;

        var drawn = GetRandomPercent(uid, 1);
        var total = 0;
        foreach (var pair in weight_arr)
        {
            total += pair.y;
            if (pair.y != 0 && GetPercent(total, sum) >= drawn)
                return pair.x;
        }

        return 0;
    }

    /// <summary>Keeps the land around NPC cities free, except for ports, passes and ferries.</summary>
    /// <param name="is_res_state">Whether to include all states. Otherwise, only states in which new players start are included.</param>
    internal void StepCalcNpcCity(int map_id, bool is_res_state)
    {
        var startStateCount = GridMultimapDataMgr.instance.GetMapBornStateNum(map_id);
        foreach (var city in GNpcCityLuaHelper.GetNpcCityList(map_id, 0, 0))
        {
            if ((!is_res_state && city.state_id > startStateCount) || city.city_type > LastTerritorialCityType)
                continue;
            if (Map.GetNpcCityData(city.city_id) is not { } cityData)
                continue;

            var hasTemplate = cityData.use_template && cityData.template_id != 0;
            var range = hasTemplate ? Math.Max(CityRange, cityData.Template?.logic_data.editor_range ?? 0) + 1 : CityRange;
            ChangeRangeWeightEx(cityData.rc_index, 0, range, BlockedWeight, true);
            ChangeRangeWeightEx(cityData.rc_index, CityRange + 1, range + 3, 30, false);
        }
    }

    /// <summary>Keeps the land around granaries free.</summary>
    internal void StepCalcNpcBarn(int map_id) => BlockGranaryCells(map_id, 10);

    /// <summary>Returns the generated data of a cell's state; null for state 0.</summary>
    private StateGenerateInfo? FindState(int row, int col)
    {
        Map.GetSubStateByRC(row, col, out var state, out _);
        return state == 0 ? null : _states.GetValueOrDefault(state);
    }

    private void RegisterCells(bool limitToStartCells)
    {
        var startCells = GridBornDataMgr.instance._data_list;
        for (var row = 0; row < Map.scene_size; row++)
        {
            for (var col = 0; col < Map.scene_size; col++)
            {
                Map.GetSubStateByRC(row, col, out var state, out _);
                if (state == 0)
                    continue;

                if (!_states.TryGetValue(state, out var info))
                    _states.Add(state, info = new StateGenerateInfo(state));
                var isFree = !limitToStartCells || startCells.Contains(GridSceneDefine.GetDataIDByRC(row, col));
                info.weight_info_dic.SetWeight(row, col, isFree ? GetCommonRandom(row, col, 0, 0, 20) : BlockedWeight);
            }
        }
    }

    /// <summary>Raises the weights around a cell if it is occupied or at an edge.</summary>
    private void RaiseWeightsAround(StateGenerateInfo state, int row, int col, bool includeRoads, bool ignoreCustomItems)
    {
        var cell = GridSceneDefine.GetDataIDByRC(row, col);
        if (!ignoreCustomItems && FindCustomItemRange(state.state_id, cell) is var range and >= 0)
            ChangeRangeWeight(state, row, col, 0, range, BlockedWeight, false);

        if (row % GridSceneDefine.data_update_rc == 0 || col % GridSceneDefine.data_update_rc == 0)
            ChangeRangeWeight(state, row, col, 0, 1, BlockedWeight, true);

        if (includeRoads && Map.grid_road_dic.ContainsKey(cell))
        {
            foreach (var roadCell in HexCoordinates.RenderRCToHexRC(row, col, -1, -2))
                ChangeRangeWeight(state, roadCell.x, roadCell.y, 0, 0, BlockedWeight, true);
        }

        if (!IsFilterRC(row, col, state.state_id))
            return;

        ChangeRangeWeight(state, row, col, 0, 5, BlockedWeight, true);
        ChangeRangeWeight(state, row, col, 6, 10, 40, true);
        ChangeRangeWeight(state, row, col, 11, 12, GetCommonRandom(row, col, 1, 0, 10), true);
    }

    /// <summary>Returns how many rings of cells an object that was placed here by hand claims; -1 if there is no such object.</summary>
    private int FindCustomItemRange(byte state, int cell)
    {
        if (Map.custom_grid_build_dic.TryGetValue(cell, out var build))
            return GetItemRange(build);
        if (Map.custom_grid_res_dic.TryGetValue(state, out var points))
            return points.TryGetValue(cell, out var point) ? GetItemRange(point) : -1;

        return Map.editor_grid_rc_dabadiji_dic.TryGetValue(GridSceneDefine.CalcObjRC(cell), out var foundations)
            && foundations.Any(foundation => foundation.rc_index == cell) ? FoundationRange : -1;
    }

    private static int GetItemRange(GridBuildInfo building) => GetItemRange(GridSceneDefine.MAIN_TYPE_BUILD, building.sub_type + 1);

    private static int GetItemRange(GridResInfo point) => GetItemRange(GridSceneDefine.MAIN_TYPE_RES, point.sub_type + 1);

    private static int GetItemRange(int mainType, int subType) => Math.Max(GMapBuildLuaHelper.GetOwnRange(mainType, subType) - 1, 0);

    private static int GetPercent(int part, int sum) => (int)((float)part / sum * 100);

    /// <summary>
    /// Returns a random number from fixed tables. With the same seed, a key always results in the same number. Near the origin of the map,
    /// keys can be negative. They are converted to positive ones, because the tables start at 0.
    /// </summary>
    private static int GetRandomPercent(int key, int type) => RandomUtils.GetRandom(key < 0 ? key % 100 + 100 : key, type);

    private void BlockGranaryCells(int mapId, int range)
    {
        foreach (var barn in GNpcGranaryLuaHelper.GetNpcGranaryList(mapId, 0))
        {
            if (barn.center_rc > 0)
                ChangeRangeWeightEx(barn.center_rc, 0, range, BlockedWeight, true);
        }
    }
}
