namespace GameEngine.SceneNS;

// What the generator hands on: to the server's data, and to the map's own resource points.
public sealed partial class GridServerDataHelper
{
    /// <param name="overwrite_flag">Whether what was placed by hand is left out.</param>
    public void SaveData(int map_id, bool overwrite_flag)
    {
        HandOnStates();
        if (!overwrite_flag)
        {
            foreach (var (state, points) in Map.custom_grid_res_dic)
                Server.SetResPointList(state, ToPoints(points));
        }

        Server.SaveXMLData(map_id, _resourceVersion);
        SaveResData(_resourceVersion, overwrite_flag);
    }

    /// <summary>Gives the open map its resource points and saves it.</summary>
    public void SaveResData(int cfg_ver, bool overwrite_flag)
    {
        TakeMap();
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

    private void HandOnStates()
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
