namespace GameEngine.SceneNS;

// Runs that make or write only one kind of data. They leave their states for the next one.
public sealed partial class GridServerDataHelper
{
    /// <summary>Saves without making anything, if there is a map.</summary>
    public void GenerateEmptyData(int map_id, int cfg_ver)
    {
        Begin(map_id, cfg_ver);
        if (_map != null)
            SaveData(map_id, true);
    }

    /// <summary>Finds the cells of all states anew.</summary>
    public void OnlyRefrashState(int map_id, int cfg_ver)
    {
        Begin(map_id, cfg_ver);

        // Cells that have changed their state since an earlier run would be in two.
        _states.Clear();
        StepCalcState(true, true);
        Server.ClearData();
        foreach (var (state, info) in _states)
            Server.SetStateRCList(state, info.weight_info_dic.Cells);
    }

    public void OnlySaveStateData(int map_id, int cfg_ver)
    {
        OnlyRefrashState(map_id, cfg_ver);
        Server.SaveServerStateFile(map_id, cfg_ver, Map.version_str, Map.scene_size);
    }

    public void OnlyRefrashBornStateExcept(int map_id, int cfg_ver)
    {
        Begin(map_id, cfg_ver);
        CovertData();
    }

    public void OnlyGenBornStateExceptData(int map_id, int cfg_ver)
    {
        OnlyRefrashBornStateExcept(map_id, cfg_ver);
        Server.SaveServerBornExceptFile(map_id, cfg_ver, Map.version_str, Map.scene_size);
    }

    /// <summary>Places the players of the later states anew.</summary>
    public void OnlyRefrashResStateBorn(int map_id, int cfg_ver)
    {
        OnlyRefrashBornStateExcept(map_id, cfg_ver);
        StepCalcNpcBarn(map_id);
        StepCalcResStateBorn(map_id, cfg_ver);
        HandOnStates();
        Server.SaveXMLData(map_id, cfg_ver);
    }

    public void OnlyGenResStateBornData(int map_id, int cfg_ver)
    {
        OnlyRefrashResStateBorn(map_id, cfg_ver);
        Server.SaveServerResBornFile(map_id, cfg_ver, Map.version_str, Map.scene_size);
    }

    /// <summary>Gives the server's data the map's resource points, and nothing else.</summary>
    public void OnlyRefrashRes(int map_id, int cfg_ver)
    {
        Begin(map_id, cfg_ver);
        StepCalcState(true, true);
        Server.ClearData();
        foreach (var (state, points) in Map.grid_res_dic)
            Server.SetResPointList(state, ToPoints(points));
    }

    public void OnlySaveResData(int map_id, int cfg_ver)
    {
        OnlyRefrashRes(map_id, cfg_ver);
        Server.SetBuildPointList(Map.grid_build_dic);   // their file is written anew, too
        Server.SaveServerResFile(map_id, cfg_ver, Map.version_str, Map.scene_size);
    }

    /// <summary>Writes all of the server's files from its data, which is loaded if need be.</summary>
    public void SaveServerData(int map_id, int cfg_ver)
    {
        TakeMap();
        Server.Hold(map_id, cfg_ver);
        Server.SaveServerFile(map_id, cfg_ver, Map.version_str, Map.scene_size);
    }

    public void SaveRoadData(int map_id, int cfg_ver) => Server.SaveRoadFile(map_id, cfg_ver);

    public void SaveElementData(int map_id, int cfg_ver) => Server.SaveElementFile(map_id, cfg_ver);

    /// <summary>Saves the open map under a version of its resource points.</summary>
    public void OnlyRefrashClinetData(int cfg_ver)
    {
        GridSceneDataMgr.instance.cfg_version = cfg_ver;
        GridSceneDataMgr.instance.SaveXMLData(false);
        GridSceneDataMgr.instance.SaveFullData();
    }

    /// <summary>Goes on from the server's data as it was saved.</summary>
    public void CovertData()
    {
        if (!Server.loadcomplete)
            return;

        foreach (var (state, data) in Server._data_list)
        {
            var info = _states[state] = new StateGenerateInfo(state);
            foreach (var cell in data.rc_list ?? [])
            {
                GridSceneDefine.GetRC(cell, out var row, out var col);
                info.weight_info_dic.Set(row, col, 0);
            }

            info.res_point_list.AddRange(data.build_list
                .Where(static record => record.Value.build_type == GridBuildServerData.ResType)
                .Select(static record => new ResInfo(record.Key, record.Value.build_subtype, record.Value.build_level)));
            info.player_point_list.AddRange(data.player_list
                .Where(static record => record.Value.build_type == GridBuildServerData.PlayerType)
                .Select(static record => record.Key));
        }
    }
}
