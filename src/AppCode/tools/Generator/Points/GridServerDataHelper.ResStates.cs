namespace GameEngine.SceneNS;

// Places the players' starting positions in resource states. This is the last stage and avoids fertile land.
public sealed partial class GridServerDataHelper
{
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
}
