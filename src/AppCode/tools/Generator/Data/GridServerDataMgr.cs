namespace GameEngine.SceneNS;

/// <summary>
/// The initial data of a game server for one map: the cells, starting positions, resource points and buildings of each state. The generator
/// creates this data, and the exporters write it for the server. Main thread only.
/// </summary>
public sealed partial class GridServerDataMgr
{
    private static GridServerDataMgr? s_instance;

    /// <summary>The settings of the generator. They are kept when another map is loaded.</summary>
    public readonly ServerGenConfig _gen_config = new();

    /// <summary>The data of each state by its ID.</summary>
    public readonly Dictionary<byte, GridStateData> _data_list = [];

    private GridServerDataMgr()
    {
    }

    public static GridServerDataMgr instance => s_instance ??= new GridServerDataMgr();

    /// <summary>Removes all states, but keeps the settings.</summary>
    public void ClearData()
    {
        _data_list.Clear();
        _loadedVersion = null;
    }

    public void SetStateRCList(byte state_id, ReadOnlySpan<int> rc_list) => GetOrMake(state_id).rc_list = [.. rc_list];

    /// <summary>Replaces the players' starting positions in a state.</summary>
    public void SetPlayerPointList(byte state_id, List<int> point_list, GridSceneData scene_data)
    {
        var players = GetOrMake(state_id).player_list;
        players.Clear();
        foreach (var cell in point_list)
        {
            GridSceneDefine.GetRC(cell, out var row, out var col);
            scene_data.GetSubStateByRC(row, col, out _, out var subState);
            players[cell] = new GridBuildServerData(cell, state_id, subState, GridBuildServerData.PlayerType, 0, 0);
        }
    }

    /// <summary>Adds resource points to a state. They replace existing items on the same cells.</summary>
    public void SetResPointList(byte state_id, IEnumerable<ResInfo> res_list)
    {
        var builds = GetOrMake(state_id).build_list;
        foreach (var point in res_list)
        {
            builds[point.rc_index] = new GridBuildServerData(
                point.rc_index, state_id, 0, GridBuildServerData.ResType, point.res_type, point.res_lv);
        }
    }

    /// <summary>Adds each building to the state that its cell belongs to on the open map.</summary>
    /// <param name="build_info_list">The buildings by RC index.</param>
    public void SetBuildPointList(Dictionary<int, GridBuildInfo> build_info_list)
    {
        foreach (var build in ConvertBuildInfoList(build_info_list))
        {
            GridSceneDefine.GetRC(build.rc_index, out var row, out var col);
            GridScene.instance.GetRCState(row, col, out var state, out _);
            GetOrMake((byte)state).build_list[build.rc_index] = new GridBuildServerData(
                build.rc_index, (byte)state, 0, build.main_type, build.sub_type, build.level);
        }
    }

    public List<BuildInfo> ConvertBuildInfoList(Dictionary<int, GridBuildInfo> build_info_list) =>
        [.. build_info_list.Select(static build => new BuildInfo(build.Key, build.Value.main_type, build.Value.sub_type, build.Value.level))];

    private GridStateData GetOrMake(byte state_id)
    {
        var state = _data_list.GetOrMake(state_id);
        state.state_id = state_id;
        return state;
    }
}
