using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Places resource points in an entire state, except on cells that belong to a ring.
public sealed partial class GridServerDataHelper
{
    private const byte SouthernKind = 6;
    private const byte SouthernLevel = 12;
    private const int LastFreeLevel = 10;

    /// <summary>The IDs of the rules for states in which new players start, and for all other states.</summary>
    private const int BornStateRules = 20;
    private const int ResStateRules = 30;

    private int _stateDrawCount;

    private void StepCalcStateRes(int map_id)
    {
        var season = GridMultimapDataMgr.instance.GetMapSeason(map_id);
        var bornStates = GridMultimapDataMgr.instance.GetMapBornStateNum(map_id);
        foreach (var state in _states.Values)
        {
            var isBornState = state.state_id >= 1 && state.state_id <= bornStates;
            if (!isBornState && state.state_id > LastResState)
                continue;

            _rules = GMapCityLuaHelper.GetData(isBornState ? BornStateRules : ResStateRules, season);
            PlaceSpecialRes(state);
            PlaceFreeRes(state);
        }
    }

    private void PlaceSpecialRes(StateGenerateInfo state)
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
                AddSpecial(state, cell, SouthernKind, SouthernLevel);
            else if (hasFertile && RandomUtils.GetRandomK(++fertileDraws, fertileDraws / 1000) <= Rules.wotu_rate)
                AddSpecial(state, cell, FertileKind, FertileLevel);
        }
    }

    private void PlaceFreeRes(StateGenerateInfo state)
    {
        _stateDrawCount = 0;
        var levels = Rules.lv_weight.FindAll(static pair => pair.x is not 0 and <= LastFreeLevel);
        var emptyWeight = Rules.lv_weight.FindLast(static pair => pair.x == 0).y;
        var emptyPercent = PercentOf(emptyWeight, Rules.lv_weight.Sum(static pair => pair.y));
        var cells = state.weight_info_dic;
        for (var index = 0; index < cells.Count; index++)
        {
            if (IsFree(cells, index))
                PlaceFreeResOn(state, cells.Cells[index], levels, emptyPercent);
        }
    }

    /// <summary>Decides randomly whether a cell gets a resource point, and of which type and level.</summary>
    private void PlaceFreeResOn(StateGenerateInfo sgi, int get_rc_index, List<Vector2i> levels, int emptyPercent)
    {
        GridSceneDefine.GetRC(get_rc_index, out var row, out var col);
        if (RandomUtils.GetRandom(row * 7 + sgi.state_id * 13 + col, 2) < emptyPercent)
            return;

        var level = GetWeightRandom(sgi.state_id * 13 + row * 59 + col, levels);
        if (level == 0)
            return;

        var kind = GetWeightRandom(++_stateDrawCount + sgi.state_id, WeightsOfKinds(level), null);
        if (kind < 0)
            GameLogger.Error("res_lv err {0}", level);
        else
            sgi.res_point_list.Add(new ResInfo(get_rc_index, (byte)kind, (byte)level));
    }
}
