namespace GameEngine.SceneNS;

// Saves the generated data as the server's data and as the map's resource points.
public sealed partial class GridServerDataHelper
{
    /// <param name="overwrite_flag">Whether to leave out items that were placed by hand.</param>
    public void SaveData(int map_id, bool overwrite_flag)
    {
        UpdateServerData();
        if (!overwrite_flag)
        {
            foreach (var (state, points) in Map.custom_grid_res_dic)
                Server.SetResPointList(state, ToPoints(points));
        }

        Server.SaveXMLData(map_id, _resourceVersion);
        SaveResData(_resourceVersion, overwrite_flag);
    }

    /// <summary>Replaces the open map's resource points and saves it.</summary>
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
                maps.ConvertResData(state, ToPoints(points), false);
        }

        maps.cfg_version = cfg_ver;
        maps.SaveXMLData(true);
        maps.SaveFullData();
    }

    private void UpdateServerData()
    {
        Server.ClearData();
        foreach (var (state, info) in _states)
        {
            Server.SetStateRCList(state, info.weight_info_dic.Cells);
            Server.SetResPointList(state, info.res_point_list);
            Server.SetPlayerPointList(state, info.player_point_list, Map);
        }

        Server.SetBuildPointList(Map.grid_build_dic);
    }

    private static List<ResInfo> ToPoints(Dictionary<int, GridResInfo> points) =>
        [.. points.Select(static point => new ResInfo(point.Key, point.Value.sub_type, point.Value.level))];
}
