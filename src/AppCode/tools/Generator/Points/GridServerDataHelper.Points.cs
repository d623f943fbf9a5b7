using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Places the players' starting positions. They form clusters, which grow ring by ring and keep a minimum distance between players.
public sealed partial class GridServerDataHelper
{
    private const int MaxDepth = 5;

    /// <summary>Each cluster starts on one of this many cells with the lowest weights.</summary>
    private const int SeedCandidateCount = 100;

    /// <summary>Places players in all states in which new players start.</summary>
    internal void StepCalcPlayerPoint(int map_id)
    {
        var bornStates = GridMultimapDataMgr.instance.GetMapBornStateNum(map_id);
        foreach (var state in _states.Values)
        {
            if (state.state_id == 0 || state.state_id > bornStates)
                continue;

            state.player_point_list.Clear();
            StepCalcStatePlayerPoint(state);
        }
    }

    /// <param name="cfg_ver">Unused.</param>
    internal void StepCalcResStateBorn(int map_id, int cfg_ver)
    {
        var bornStates = GridMultimapDataMgr.instance.GetMapBornStateNum(map_id);
        foreach (var state in _states.Values.Where(IsResState))
        {
            state.player_point_list.Clear();
            state.weight_info_dic.Clear();
        }

        StepCalcState(false, true);
        StepCalcNpcCity(map_id, true);
        foreach (var state in _states.Values.Where(IsResState))
        {
            foreach (var point in state.res_point_list.Where(static point => point.res_lv == FertileLevel))
            {
                GridSceneDefine.GetRC(point.rc_index, out var row, out var col);
                ChangeRangeWeight(state, row, col, 0, 2, Blocked, true);
            }

            PlacePoints(state, Settings.res_state_player_limit, Settings.res_state_player_range);
        }

        bool IsResState(StateGenerateInfo state) => state.state_id > bornStates && state.state_id <= LastResState;
    }

    private static void StepCalcStatePlayerPoint(StateGenerateInfo sgi)
    {
        GameLogger.Error("--- {0} - {1}", sgi.state_id, Settings.born_state_player_limit);
        PlacePoints(sgi, Settings.born_state_player_limit, Settings.born_state_player_range);
    }

    private static void PlacePoints(StateGenerateInfo sgi, int limit, int player_range)
    {
        var total_calc_cnt = limit;
        for (var random_uid = 0; total_calc_cnt > 0; random_uid++)
        {
            if (PlaceCluster(sgi, random_uid, ref total_calc_cnt, player_range))
                continue;

            GameLogger.Error("{0}州无法取得足够的玩家出生点,获得[{1}],剩余[{2}]", sgi.state_id, limit - total_calc_cnt, total_calc_cnt);
            return;
        }
    }

    /// <summary>Places a cluster. Returns false if there is no free cell.</summary>
    /// <param name="total_calc_cnt">The number of positions that still have to be placed.</param>
    private static bool PlaceCluster(StateGenerateInfo sgi, int random_uid, ref int total_calc_cnt, int player_range)
    {
        var free = sgi.GetSortList();
        if (free.Count == 0)
            return false;

        // Thousands of cells have the same weight. If the search always started at the state's first row, all players would be there.
        var cells = sgi.weight_info_dic.Cells;
        var first = cells.Length * GetRangeRandom(random_uid * 7 + sgi.state_id * 13, 0, 99) / 100;
        var index = free.GetIndexOfRank(GetRangeRandom(free.Count + random_uid * 13, 0, Math.Min(SeedCandidateCount, free.Count) - 1), first);
        var seed = cells[index];
        GridSceneDefine.GetRC(seed, out var row, out var col);
        if (row <= 5 || col <= 5)
            GameLogger.Error("----------{0} {1}: {2}", row, col, sgi.weight_info_dic.Weights[index]);

        if (PlacePoint(sgi, seed, row, col, ref total_calc_cnt, player_range))
            GrowCluster(sgi, random_uid, new Vector2i(row, col), ref total_calc_cnt, player_range);
        return true;
    }

    /// <summary>Places a player. Returns false if no further players have to be placed.</summary>
    private static bool PlacePoint(
        StateGenerateInfo sgi, int get_rc_index, int r, int c, ref int total_calc_cnt, int player_range)
    {
        sgi.player_point_list.Add(get_rc_index);
        ChangeRangeWeight(sgi, r, c, 0, player_range, Blocked, false);
        ChangeRangeWeight(sgi, r, c, player_range + 1, player_range + 3, GetCommonRandom(r, c, total_calc_cnt, 0, 20), false);
        return --total_calc_cnt > 0;
    }

    /// <summary>
    /// Surrounds the first player with more players in several waves. All players of a wave have the same
    /// distance from a player of the previous wave.
    /// </summary>
    private static void GrowCluster(StateGenerateInfo sgi, int random_uid, Vector2i seed, ref int total_calc_cnt, int player_range)
    {
        List<Vector2i> starts = [seed];
        for (var depth = 0; depth <= MaxDepth && starts.Count > 0; depth++)
        {
            random_uid += depth;
            var distance = GetRangeRandom(total_calc_cnt + random_uid * 13, player_range, player_range + 2);
            var next = new List<Vector2i>();
            foreach (var start in starts)
            {
                foreach (var cell in HexNeighbors.GetDistRC(start.x, start.y, distance))
                {
                    var index = sgi.weight_info_dic.IndexOf(cell.x, cell.y);
                    if (index < 0 || sgi.weight_info_dic.Weights[index] >= Blocked)
                        continue;

                    next.Add(cell);
                    var rcIndex = GridSceneDefine.GetDataIDByRC(cell.x, cell.y);
                    if (!PlacePoint(sgi, rcIndex, cell.x, cell.y, ref total_calc_cnt, player_range))
                        return;
                }
            }

            starts = next;
        }
    }
}
