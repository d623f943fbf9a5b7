using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Places resource points: first around players, then around cities, and finally in entire states.
public sealed partial class GridServerDataHelper
{
    private const byte FertileLandType = 5;
    private const byte FertileLandLevel = 11;
    private const byte SouthernResourceType = 6;
    private const byte SouthernResourceLevel = 12;
    private const int LastOrdinaryResourceLevel = 10;

    /// <summary>The ID of the rules for states in which new players start.</summary>
    private const int StartStateRulesId = 20;

    /// <summary>The ID of the rules for resource states.</summary>
    private const int ResourceStateRulesId = 30;

    /// <summary>The rules for the current stage.</summary>
    private GMapCityLuaHelper.GMapCityLuaData? _rules;

    private int _randomDrawCount;

    private GMapCityLuaHelper.GMapCityLuaData Rules =>
        _rules ?? throw new InvalidDataException("The season has no rules for resources; nothing was saved");

    internal void StepCalcRes(int map_id, bool overwrite_flag)
    {
        ResetWeight(overwrite_flag);
        StepCalcPlayerRes(map_id);
        StepCalcNpcRes(map_id);
        BlockGranaryCells(map_id, 1);
        StepCalcStateRes(map_id);
    }

    /// <summary>Resets all weights, then blocks the cells that are occupied.</summary>
    private void ResetWeight(bool overwrite_flag)
    {
        foreach (var state in _states.Values)
        {
            state.weight_info_dic.ClearWeights();
            foreach (var point in state.player_point_list)
            {
                GridSceneDefine.GetRC(point, out var row, out var col);
                ChangeRangeWeight(state, row, col, 0, 0, BlockedWeight, false);
            }
        }

        foreach (var city in Map.grid_npccity_dic.Values)
        {
            city.RegenSplit();
            foreach (var cell in city.split_owns_array?.SelectMany(static cells => cells) ?? [])
                ChangeRangeWeightEx(cell, 0, 0, BlockedWeight, false);
        }

        foreach (var road in Map.grid_road_dic.Keys)
        {
            GridSceneDefine.GetRC(road, out var row, out var col);
            foreach (var cell in HexCoordinates.RenderRCToHexRC(row, col, -1, -2))
                ChangeRangeWeightEx(cell.x, cell.y, 0, 0, BlockedWeight, false);
        }

        if (!overwrite_flag)
            BlockCustomItemCells();
    }

    private void BlockCustomItemCells()
    {
        foreach (var (cell, build) in Map.custom_grid_build_dic)
            ChangeRangeWeightEx(cell, 0, GetItemRange(build), BlockedWeight, false);
        foreach (var (cell, point) in Map.custom_grid_res_dic.Values.SelectMany(static points => points))
            ChangeRangeWeightEx(cell, 0, GetItemRange(point), BlockedWeight, false);
        foreach (var foundation in Map.editor_grid_rc_dabadiji_dic.Values.SelectMany(static foundations => foundations))
            ChangeRangeWeightEx(foundation.rc_index, 0, FoundationRange, BlockedWeight, false);
    }

    /// <summary>Whether all six neighbors of a cell are free and in its state.</summary>
    private static bool HasFreeNeighbors(int cell, StateGenerateInfo state)
    {
        var cells = state.weight_info_dic;
        GridSceneDefine.GetRC(cell, out var row, out var col);
        foreach (var neighbor in HexNeighbors.GetDistRC(row, col, 1))
        {
            var index = cells.IndexOf(neighbor.x, neighbor.y);
            if (index < 0 || !IsFree(cells, index))
                return false;
        }

        return true;
    }

    private static bool IsFree(WeightTable cells, int index) => cells.Weights[index] < BlockedWeight && !cells.IsInRing[index];

    /// <summary>Places resource points in entire states, except on cells that belong to a ring.</summary>
    private void StepCalcStateRes(int map_id)
    {
        var season = GridMultimapDataMgr.instance.GetMapSeason(map_id);
        var startStateCount = GridMultimapDataMgr.instance.GetMapBornStateNum(map_id);
        foreach (var state in _states.Values)
        {
            var isStartState = state.state_id >= 1 && state.state_id <= startStateCount;
            if (!isStartState && state.state_id > LastResourceState)
                continue;

            _rules = GMapCityLuaHelper.GetData(isStartState ? StartStateRulesId : ResourceStateRulesId, season);
            PlaceSpecialResources(state);
            PlaceOrdinaryResources(state);
        }
    }

    private void PlaceSpecialResources(StateGenerateInfo state)
    {
        var hasSouthern = Rules.nanman_rate > 0 && Rules.nanman_states_set.Contains(state.state_id);
        var hasFertile = Rules.wotu_rate > 0 && (Rules.wotu_states_set.Count == 0 || Rules.wotu_states_set.Contains(state.state_id));
        if (!hasSouthern && !hasFertile)
            return;

        var (southernDraws, fertileDraws) = (0, 0);
        var cells = state.weight_info_dic;
        for (var index = 0; index < cells.Count; index++)
        {
            var cell = cells.Cells[index];
            if (!IsFree(cells, index) || !HasFreeNeighbors(cell, state))
                continue;

            if (hasSouthern && RandomUtils.GetRandomK(++southernDraws, southernDraws / 1000 + 50) <= Rules.nanman_rate)
                PlaceSpecialResourceAt(state, cell, SouthernResourceType, SouthernResourceLevel);
            else if (hasFertile && RandomUtils.GetRandomK(++fertileDraws, fertileDraws / 1000) <= Rules.wotu_rate)
                PlaceSpecialResourceAt(state, cell, FertileLandType, FertileLandLevel);
        }
    }

    private void PlaceOrdinaryResources(StateGenerateInfo state)
    {
        _randomDrawCount = 0;
        var levels = Rules.lv_weight.FindAll(static pair => pair.x is not 0 and <= LastOrdinaryResourceLevel);
        var emptyWeight = Rules.lv_weight.FindLast(static pair => pair.x == 0).y;
        var emptyPercent = GetPercent(emptyWeight, Rules.lv_weight.Sum(static pair => pair.y));
        var cells = state.weight_info_dic;
        for (var index = 0; index < cells.Count; index++)
        {
            if (IsFree(cells, index))
                PlaceOrdinaryResourceAt(state, cells.Cells[index], levels, emptyPercent);
        }
    }

    /// <summary>Decides randomly whether a cell gets a resource point, and of which type and level.</summary>
    private void PlaceOrdinaryResourceAt(StateGenerateInfo state, int cell, List<Vector2i> levelWeights, int emptyPercent)
    {
        GridSceneDefine.GetRC(cell, out var row, out var col);
        if (RandomUtils.GetRandom(row * 7 + state.state_id * 13 + col, 2) < emptyPercent)
            return;

        var level = GetWeightRandom(state.state_id * 13 + row * 59 + col, levelWeights);
        if (level == 0)
            return;

        var type = GetWeightRandom(++_randomDrawCount + state.state_id, GetResourceTypeWeights(level), null);
        if (type < 0)
            GameLogger.Error("res_lv err {0}", level);
        else
            state.res_point_list.Add(new ResInfo(cell, (byte)type, (byte)level));
    }
}
