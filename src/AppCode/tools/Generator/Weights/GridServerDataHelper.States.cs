namespace GameEngine.SceneNS;

// The first stage: determines the cells of each state, and which of them have to stay free.
public sealed partial class GridServerDataHelper
{
    private const int Blocked = WeightTable.Blocked;

    /// <summary>The subtype of large foundations. Here, subtypes start at 1.</summary>
    private const int FoundationKind = 3;

    /// <param name="clear_born_road">Whether to block roads, and all cells on which players can't start.</param>
    /// <param name="overwrite_flag">Whether to ignore items that were placed by hand.</param>
    internal void StepCalcState(bool clear_born_road, bool overwrite_flag)
    {
        EnterCells(clear_born_road);
        for (var row = 0; row < Map.scene_size; row++)
        {
            for (var col = 0; col < Map.scene_size; col++)
            {
                if (FindState(row, col) is { } state)
                    KeepFree(state, row, col, clear_born_road, overwrite_flag);
            }
        }
    }

    private void EnterCells(bool onlyBirthCells)
    {
        var birthCells = GridBornDataMgr.instance._data_list;
        for (var row = 0; row < Map.scene_size; row++)
        {
            for (var col = 0; col < Map.scene_size; col++)
            {
                Map.GetSubStateByRC(row, col, out var state, out _);
                if (state == 0)
                    continue;

                if (!_states.TryGetValue(state, out var info))
                    _states.Add(state, info = new StateGenerateInfo(state));
                var isFree = !onlyBirthCells || birthCells.Contains(GridSceneDefine.GetDataIDByRC(row, col));
                info.weight_info_dic.Set(row, col, isFree ? GetCommonRandom(row, col, 0, 0, 20) : Blocked);
            }
        }
    }

    /// <summary>Raises the weights around a cell if it is occupied or at an edge.</summary>
    private void KeepFree(StateGenerateInfo state, int row, int col, bool withRoads, bool overwrite_flag)
    {
        var cell = GridSceneDefine.GetDataIDByRC(row, col);
        if (!overwrite_flag && FindCustomRange(state.state_id, cell) is var range and >= 0)
            ChangeRangeWeight(state, row, col, 0, range, Blocked, false);

        if (row % GridSceneDefine.data_update_rc == 0 || col % GridSceneDefine.data_update_rc == 0)
            ChangeRangeWeight(state, row, col, 0, 1, Blocked, true);

        if (withRoads && Map.grid_road_dic.ContainsKey(cell))
        {
            foreach (var near in HexCoordinates.RenderRCToHexRC(row, col, -1, -2))
                ChangeRangeWeight(state, near.x, near.y, 0, 0, Blocked, true);
        }

        if (!IsFilterRC(row, col, state.state_id))
            return;

        ChangeRangeWeight(state, row, col, 0, 5, Blocked, true);
        ChangeRangeWeight(state, row, col, 6, 10, 40, true);
        ChangeRangeWeight(state, row, col, 11, 12, GetCommonRandom(row, col, 1, 0, 10), true);
    }

    /// <summary>Returns the range of an item that was placed on a cell by hand; -1 if there is none.</summary>
    private int FindCustomRange(byte state, int cell)
    {
        if (Map.custom_grid_build_dic.TryGetValue(cell, out var build))
            return RangeOf(build);
        if (Map.custom_grid_res_dic.TryGetValue(state, out var points))
            return points.TryGetValue(cell, out var point) ? RangeOf(point) : -1;

        return Map.editor_grid_rc_dabadiji_dic.TryGetValue(GridSceneDefine.CalcObjRC(cell), out var foundations)
            && foundations.Any(foundation => foundation.rc_index == cell) ? FoundationRange : -1;
    }

    private static int FoundationRange => RangeOf(GridSceneDefine.MAIN_TYPE_NEUTRAL_BUILD, FoundationKind);

    private static int RangeOf(GridBuildInfo build) => RangeOf(GridSceneDefine.MAIN_TYPE_BUILD, build.sub_type + 1);

    private static int RangeOf(GridResInfo point) => RangeOf(GridSceneDefine.MAIN_TYPE_RES, point.sub_type + 1);

    private static int RangeOf(int main_type, int sub_type) => Math.Max(GMapBuildLuaHelper.GetOwnRange(main_type, sub_type) - 1, 0);
}
