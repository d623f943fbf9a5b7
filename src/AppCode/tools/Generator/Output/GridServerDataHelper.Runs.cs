namespace GameEngine.SceneNS;

// Generates or exports a single type of data. The states are kept for the next call.
public sealed partial class GridServerDataHelper
{
    /// <summary>Saves the data without generating anything. Does nothing if there is no map.</summary>
    public void GenerateEmptyData(int map_id, int cfg_ver)
    {
        Begin(map_id, cfg_ver);
        if (_map != null)
            SaveData(map_id, true);
    }

    /// <summary>Recalculates the cells of all states.</summary>
    public void OnlyRefrashState(int map_id, int cfg_ver)
    {
        Begin(map_id, cfg_ver);

        // Otherwise, cells that were assigned to another state since an earlier run would be in both states.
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

    /// <summary>Generates new starting positions for players in resource states.</summary>
    public void OnlyRefrashResStateBorn(int map_id, int cfg_ver)
    {
        OnlyRefrashBornStateExcept(map_id, cfg_ver);
        StepCalcNpcBarn(map_id);
        StepCalcResStateBorn(map_id, cfg_ver);
        UpdateServerData();
        Server.SaveXMLData(map_id, cfg_ver);
    }

    public void OnlyGenResStateBornData(int map_id, int cfg_ver)
    {
        OnlyRefrashResStateBorn(map_id, cfg_ver);
        Server.SaveServerResBornFile(map_id, cfg_ver, Map.version_str, Map.scene_size);
    }

    /// <summary>Replaces the server's data with the map's resource points.</summary>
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
        Server.SetBuildPointList(Map.grid_build_dic);   // the next call also exports the buildings
        Server.SaveServerResFile(map_id, cfg_ver, Map.version_str, Map.scene_size);
    }

    /// <summary>Exports all files for the server. The server's data is loaded if necessary.</summary>
    public void SaveServerData(int map_id, int cfg_ver)
    {
        UseOpenMap();
        Server.Hold(map_id, cfg_ver);
        Server.SaveServerFile(map_id, cfg_ver, Map.version_str, Map.scene_size);
    }

    public void SaveRoadData(int map_id, int cfg_ver) => Server.SaveRoadFile(map_id, cfg_ver);

    public void SaveElementData(int map_id, int cfg_ver) => Server.SaveElementFile(map_id, cfg_ver);

    /// <summary>Saves the open map with another version of its resource points.</summary>
    public void OnlyRefrashClinetData(int cfg_ver)
    {
        GridSceneDataMgr.instance.cfg_version = cfg_ver;
        GridSceneDataMgr.instance.SaveXMLData(false);
        GridSceneDataMgr.instance.SaveFullData();
    }

    /// <summary>Restores the generator's states from the saved server data.</summary>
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
