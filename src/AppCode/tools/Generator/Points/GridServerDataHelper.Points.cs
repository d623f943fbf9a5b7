using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Places the players' starting positions. They form clusters, which grow ring by ring and keep a minimum distance between players.
public sealed partial class GridServerDataHelper
{
    private const int MaxClusterWaves = 6;

    /// <summary>Each cluster starts on one of this many cells with the lowest weights.</summary>
    private const int StartCellCandidateCount = 100;

    /// <summary>Places players in all states in which new players start.</summary>
    internal void StepCalcPlayerPoint(int map_id)
    {
        var startStateCount = GridMultimapDataMgr.instance.GetMapBornStateNum(map_id);
        foreach (var state in _states.Values)
        {
            if (state.state_id == 0 || state.state_id > startStateCount)
                continue;

            state.player_point_list.Clear();
            StepCalcStatePlayerPoint(state);
        }
    }

    /// <summary>Places players in resource states. This is the last stage, and it avoids fertile land.</summary>
    /// <param name="cfg_ver">Unused.</param>
    internal void StepCalcResStateBorn(int map_id, int cfg_ver)
    {
        var startStateCount = GridMultimapDataMgr.instance.GetMapBornStateNum(map_id);
        foreach (var state in _states.Values.Where(IsResState))
        {
            state.player_point_list.Clear();
            state.weight_info_dic.Clear();
        }

        StepCalcState(false, true);
        StepCalcNpcCity(map_id, true);
        foreach (var state in _states.Values.Where(IsResState))
        {
            foreach (var point in state.res_point_list.Where(static point => point.res_lv == FertileLandLevel))
            {
                GridSceneDefine.GetRC(point.rc_index, out var row, out var col);
                ChangeRangeWeight(state, row, col, 0, 2, BlockedWeight, true);
            }

            PlacePlayers(state, Settings.res_state_player_limit, Settings.res_state_player_range);
        }

        bool IsResState(StateGenerateInfo state) => state.state_id > startStateCount && state.state_id <= LastResourceState;
    }

    private static void StepCalcStatePlayerPoint(StateGenerateInfo state)
    {
        GameLogger.Error("--- {0} - {1}", state.state_id, Settings.born_state_player_limit);
        PlacePlayers(state, Settings.born_state_player_limit, Settings.born_state_player_range);
    }

    private static void PlacePlayers(StateGenerateInfo state, int playerCount, int playerRange)
    {
        var remaining = playerCount;
        for (var randomKey = 0; remaining > 0; randomKey++)
        {
            if (TryPlaceCluster(state, randomKey, ref remaining, playerRange))
                continue;

            GameLogger.Error("{0}州无法取得足够的玩家出生点,获得[{1}],剩余[{2}]", state.state_id, playerCount - remaining, remaining);
            return;
        }
    }

    /// <summary>Places a cluster. Returns false if there is no free cell.</summary>
    /// <param name="remainingPlayers">The number of positions that still have to be placed.</param>
    private static bool TryPlaceCluster(StateGenerateInfo state, int randomKey, ref int remainingPlayers, int playerRange)
    {
        var free = state.GetSortList();
        if (free.Count == 0)
            return false;

        // Thousands of cells have the same weight. If the search always started at the state's first row, all players would be there.
        var cells = state.weight_info_dic.Cells;
        var first = cells.Length * GetRangeRandom(randomKey * 7 + state.state_id * 13, 0, 99) / 100;
        var index = free.GetIndexOfRank(
            GetRangeRandom(free.Count + randomKey * 13, 0, Math.Min(StartCellCandidateCount, free.Count) - 1), first);
        var seed = cells[index];
        GridSceneDefine.GetRC(seed, out var row, out var col);
        if (row <= 5 || col <= 5)
            GameLogger.Error("----------{0} {1}: {2}", row, col, state.weight_info_dic.Weights[index]);

        if (PlacePlayer(state, seed, row, col, ref remainingPlayers, playerRange))
            GrowCluster(state, randomKey, new Vector2i(row, col), ref remainingPlayers, playerRange);
        return true;
    }

    /// <summary>Places a player. Returns false if no further players have to be placed.</summary>
    private static bool PlacePlayer(
        StateGenerateInfo state, int cell, int row, int col, ref int remainingPlayers, int playerRange)
    {
        state.player_point_list.Add(cell);
        ChangeRangeWeight(state, row, col, 0, playerRange, BlockedWeight, false);
        ChangeRangeWeight(state, row, col, playerRange + 1, playerRange + 3, GetCommonRandom(row, col, remainingPlayers, 0, 20), false);
        return --remainingPlayers > 0;
    }

    /// <summary>
    /// Surrounds the first player with more players in several waves. All players of a wave have the same
    /// distance from a player of the previous wave.
    /// </summary>
    private static void GrowCluster(StateGenerateInfo state, int randomKey, Vector2i startCell, ref int remainingPlayers, int playerRange)
    {
        List<Vector2i> starts = [startCell];
        for (var wave = 0; wave < MaxClusterWaves && starts.Count > 0; wave++)
        {
            randomKey += wave;
            var distance = GetRangeRandom(remainingPlayers + randomKey * 13, playerRange, playerRange + 2);
            var next = new List<Vector2i>();
            foreach (var start in starts)
            {
                foreach (var cell in HexNeighbors.GetDistRC(start.x, start.y, distance))
                {
                    var index = state.weight_info_dic.IndexOf(cell.x, cell.y);
                    if (index < 0 || state.weight_info_dic.Weights[index] >= BlockedWeight)
                        continue;

                    next.Add(cell);
                    var rcIndex = GridSceneDefine.GetDataIDByRC(cell.x, cell.y);
                    if (!PlacePlayer(state, rcIndex, cell.x, cell.y, ref remainingPlayers, playerRange))
                        return;
                }
            }

            starts = next;
        }
    }
}
