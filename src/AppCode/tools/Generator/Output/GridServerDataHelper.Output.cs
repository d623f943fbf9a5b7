using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Generates, saves or exports a single type of data, and counts the results. The generated states are kept between calls.
public sealed partial class GridServerDataHelper
{
    private const int ResourceLevelCount = 12;
    private const int ResourceTypeCount = 7;
    private const int SubStatesPerState = 16;

    /// <summary>
    /// The results of <see cref="CalcStateBornCnt"/> by state. States that no longer have any starting positions keep their last result.
    /// </summary>
    public readonly Dictionary<byte, StateBornInfo> stateborn_dic = [];

    /// <summary>The results of the last <see cref="CalcStateResCnt"/> by state.</summary>
    public readonly Dictionary<byte, StateResInfo> stateres_dic = [];

    /// <summary>
    /// Saves the results of earlier calls instead of generating new data. If there are none, this removes all starting positions and
    /// resource points. Does nothing if there is no map.
    /// </summary>
    public void GenerateEmptyData(int map_id, int cfg_ver)
    {
        BeginGeneration(map_id, cfg_ver);
        if (_map != null)
            SaveData(map_id, true);
    }

    /// <summary>Replaces the server's data with the recalculated cells of all states.</summary>
    public void OnlyRefrashState(int map_id, int cfg_ver)
    {
        BeginGeneration(map_id, cfg_ver);

        // Otherwise, cells that were assigned to another state since an earlier run would be in both states.
        _states.Clear();
        StepCalcState(true, true);
        ServerData.ClearData();
        foreach (var (state, info) in _states)
            ServerData.SetStateRCList(state, info.weight_info_dic.Cells);
    }

    public void OnlySaveStateData(int map_id, int cfg_ver)
    {
        OnlyRefrashState(map_id, cfg_ver);
        ServerData.SaveServerStateFile(map_id, cfg_ver, Map.version_str, Map.scene_size);
    }

    public void OnlyRefrashBornStateExcept(int map_id, int cfg_ver)
    {
        BeginGeneration(map_id, cfg_ver);
        CovertData();
    }

    public void OnlyGenBornStateExceptData(int map_id, int cfg_ver)
    {
        OnlyRefrashBornStateExcept(map_id, cfg_ver);
        ServerData.SaveServerBornExceptFile(map_id, cfg_ver, Map.version_str, Map.scene_size);
    }

    /// <summary>Generates new starting positions for players in resource states.</summary>
    public void OnlyRefrashResStateBorn(int map_id, int cfg_ver)
    {
        OnlyRefrashBornStateExcept(map_id, cfg_ver);
        StepCalcNpcBarn(map_id);
        StepCalcResStateBorn(map_id, cfg_ver);
        UpdateServerData();
        ServerData.SaveXMLData(map_id, cfg_ver);
    }

    public void OnlyGenResStateBornData(int map_id, int cfg_ver)
    {
        OnlyRefrashResStateBorn(map_id, cfg_ver);
        ServerData.SaveServerResBornFile(map_id, cfg_ver, Map.version_str, Map.scene_size);
    }

    /// <summary>Replaces the server's data with the map's resource points.</summary>
    public void OnlyRefrashRes(int map_id, int cfg_ver)
    {
        BeginGeneration(map_id, cfg_ver);
        StepCalcState(true, true);
        ServerData.ClearData();
        foreach (var (state, points) in Map.grid_res_dic)
            ServerData.SetResPointList(state, ToResourcePoints(points));
    }

    public void OnlySaveResData(int map_id, int cfg_ver)
    {
        OnlyRefrashRes(map_id, cfg_ver);
        ServerData.SetBuildPointList(Map.grid_build_dic);   // the next call also exports the buildings
        ServerData.SaveServerResFile(map_id, cfg_ver, Map.version_str, Map.scene_size);
    }

    /// <summary>
    /// Exports most of the server's files (see <see cref="GridServerDataMgr.SaveServerFile"/>). Loads the server's data if necessary.
    /// </summary>
    public void SaveServerData(int map_id, int cfg_ver)
    {
        UseOpenMap();
        ServerData.EnsureLoaded(map_id, cfg_ver);
        ServerData.SaveServerFile(map_id, cfg_ver, Map.version_str, Map.scene_size);
    }

    public void SaveRoadData(int map_id, int cfg_ver) => ServerData.SaveRoadFile(map_id, cfg_ver);

    public void SaveElementData(int map_id, int cfg_ver) => ServerData.SaveElementFile(map_id, cfg_ver);

    /// <summary>Saves the open map. Its resource points are saved as the given version.</summary>
    public void OnlyRefrashClinetData(int cfg_ver)
    {
        GridSceneDataMgr.instance.cfg_version = cfg_ver;
        GridSceneDataMgr.instance.SaveXMLData(false);
        GridSceneDataMgr.instance.SaveFullData();
    }

    /// <summary>Restores the generator's states from the server's loaded data.</summary>
    public void CovertData()
    {
        if (!ServerData.loadcomplete)
            return;

        foreach (var (state, data) in ServerData._data_list)
        {
            var info = _states[state] = new StateGenerateInfo(state);
            foreach (var cell in data.rc_list ?? [])
            {
                GridSceneDefine.GetRC(cell, out var row, out var col);
                info.weight_info_dic.SetWeight(row, col, 0);
            }

            info.res_point_list.AddRange(data.build_list
                .Where(static record => record.Value.build_type == GridBuildServerData.ResType)
                .Select(static record => new ResInfo(record.Key, record.Value.build_subtype, record.Value.build_level)));
            info.player_point_list.AddRange(data.player_list
                .Where(static record => record.Value.build_type == GridBuildServerData.PlayerType)
                .Select(static record => record.Key));
        }
    }

    /// <summary>Counts the players' starting positions in the server's data.</summary>
    public void CalcStateBornCnt(int map_id, int cfg_ver)
    {
        ServerData.LoadFullData(map_id, cfg_ver, null, true);
        foreach (var (state, data) in ServerData._data_list)
        {
            var playerCounts = new int[SubStatesPerState];
            foreach (var player in data.player_list.Values)
                playerCounts[player.sub_state]++;
            if (playerCounts.Sum() is var total and > 0)
                stateborn_dic[state] = new StateBornInfo(total, playerCounts);
        }
    }

    /// <summary>Counts the open map's resource points in the given version, whose file is always reloaded.</summary>
    /// <param name="map_id">Unused.</param>
    public void CalcStateResCnt(int map_id, int cfg_ver)
    {
        var maps = GridSceneDataMgr.instance;
        if (!maps.IsMapAvailable)
            throw new InvalidOperationException("No map is open");

        maps.cfg_version = cfg_ver;
        maps.LoadSubData(GridSceneDataMgr.ResourcePart, null);
        maps.EnsurePartLoaded(GridSceneDataMgr.ResourcePart);       // throws if the file is damaged so that the old points aren't counted
        stateres_dic.Clear();
        foreach (var (state, points) in maps.GetData()!.grid_res_dic)
        {
            if (state <= LastResourceState)
                stateres_dic[state] = Count(state, points.Values);
        }
    }

    /// <summary>Saves the generated data as the server's data and as the map's resource points.</summary>
    /// <param name="overwrite_flag">Whether to leave out resource points that were placed by hand.</param>
    public void SaveData(int map_id, bool overwrite_flag)
    {
        UpdateServerData();
        if (!overwrite_flag)
        {
            foreach (var (state, points) in Map.custom_grid_res_dic)
                ServerData.SetResPointList(state, ToResourcePoints(points));
        }

        ServerData.SaveXMLData(map_id, _resourceVersion);
        SaveResData(_resourceVersion, overwrite_flag);
    }

    /// <summary>Replaces the open map's resource points with the generated ones, and saves the map.</summary>
    public void SaveResData(int cfg_ver, bool overwrite_flag)
    {
        UseOpenMap();
        var maps = GridSceneDataMgr.instance;
        maps.ClearResData();
        foreach (var (state, info) in _states)
            maps.ConvertResData(state, info.res_point_list, true);
        if (!overwrite_flag)
        {
            foreach (var (state, points) in Map.custom_grid_res_dic)
                maps.ConvertResData(state, ToResourcePoints(points), false);
        }

        maps.cfg_version = cfg_ver;
        maps.SaveXMLData(true);
        maps.SaveFullData();
    }

    private static StateResInfo Count(byte state, IEnumerable<GridResInfo> points)
    {
        var (levels, kinds) = (new int[ResourceLevelCount], new int[ResourceTypeCount]);
        foreach (var (kind, level) in points)
        {
            if (level is 0 or > ResourceLevelCount || kind >= ResourceTypeCount)
            {
                GameLogger.Error("err lv {2} state:{0} type:{1}", state, kind, level);
                continue;
            }

            levels[level - 1]++;
            kinds[kind]++;
        }

        return new StateResInfo(levels.Sum(), levels, kinds);
    }

    private void UpdateServerData()
    {
        ServerData.ClearData();
        foreach (var (state, info) in _states)
        {
            ServerData.SetStateRCList(state, info.weight_info_dic.Cells);
            ServerData.SetResPointList(state, info.res_point_list);
            ServerData.SetPlayerPointList(state, info.player_point_list, Map);
        }

        ServerData.SetBuildPointList(Map.grid_build_dic);
    }

    private static List<ResInfo> ToResourcePoints(Dictionary<int, GridResInfo> points) =>
        [.. points.Select(static point => new ResInfo(point.Key, point.Value.sub_type, point.Value.level))];
}

/// <summary>The number of starting positions in a state, in total and for each part of the state.</summary>
public readonly record struct StateBornInfo(int total_cnt, int[] sub_cnts);

/// <summary>The number of resource points in a state, in total, by level and by type.</summary>
/// <param name="lv_cnts">The first entry is for level 1.</param>
/// <param name="type_cnts">The first entry is for type 0.</param>
public readonly record struct StateResInfo(int total_cnt, int[] lv_cnts, int[] type_cnts);
