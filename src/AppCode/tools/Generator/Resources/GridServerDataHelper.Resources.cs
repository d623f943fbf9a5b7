namespace GameEngine.SceneNS;

// Places resource points: first around players, then around cities, and finally in entire states.
public sealed partial class GridServerDataHelper
{
    private const byte FertileKind = 5;
    private const byte FertileLevel = 11;

    /// <summary>The rules for the current stage.</summary>
    private GMapCityLuaHelper.GMapCityLuaData? _rules;

    private GMapCityLuaHelper.GMapCityLuaData Rules =>
        _rules ?? throw new InvalidDataException("The season has no rules for resources; nothing was saved");

    internal void StepCalcRes(int map_id, bool overwrite_flag)
    {
        ResetWeight(overwrite_flag);
        StepCalcPlayerRes(map_id);
        StepCalcNpcRes(map_id);
        KeepBarnsFree(map_id, 1);
        StepCalcStateRes(map_id);
    }

    /// <summary>Resets all weights and blocks only occupied cells.</summary>
    private void ResetWeight(bool overwrite_flag)
    {
        foreach (var state in _states.Values)
        {
            state.weight_info_dic.ClearWeights();
            foreach (var point in state.player_point_list)
            {
                GridSceneDefine.GetRC(point, out var row, out var col);
                ChangeRangeWeight(state, row, col, 0, 0, Blocked, false);
            }
        }

        foreach (var city in Map.grid_npccity_dic.Values)
        {
            city.RegenSplit();
            foreach (var cell in city.split_owns_array?.SelectMany(static cells => cells) ?? [])
                ChangeRangeWeightEx(cell, 0, 0, Blocked, false);
        }

        foreach (var road in Map.grid_road_dic.Keys)
        {
            GridSceneDefine.GetRC(road, out var row, out var col);
            foreach (var cell in HexCoordinates.RenderRCToHexRC(row, col, -1, -2))
                ChangeRangeWeightEx(cell.x, cell.y, 0, 0, Blocked, false);
        }

        if (!overwrite_flag)
            KeepCustomFree();
    }

    private void KeepCustomFree()
    {
        foreach (var (cell, build) in Map.custom_grid_build_dic)
            ChangeRangeWeightEx(cell, 0, RangeOf(build), Blocked, false);
        foreach (var (cell, point) in Map.custom_grid_res_dic.Values.SelectMany(static points => points))
            ChangeRangeWeightEx(cell, 0, RangeOf(point), Blocked, false);
        foreach (var foundation in Map.editor_grid_rc_dabadiji_dic.Values.SelectMany(static foundations => foundations))
            ChangeRangeWeightEx(foundation.rc_index, 0, FoundationRange, Blocked, false);
    }

    /// <summary>Whether all six neighbors of a cell are free and in its state.</summary>
    private static bool HasFreeNeighbors(int rc_index, StateGenerateInfo sgi)
    {
        var cells = sgi.weight_info_dic;
        GridSceneDefine.GetRC(rc_index, out var row, out var col);
        foreach (var near in HexNeighbors.GetDistRC(row, col, 1))
        {
            var index = cells.PlaceOf(near.x, near.y);
            if (index < 0 || !IsFree(cells, index))
                return false;
        }

        return true;
    }

    private static bool IsFree(WeightTable cells, int index) => cells.Weights[index] < Blocked && !cells.Covered[index];
}
