using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The way to an open map: templates once, then the map's files, then the terrain.</summary>
public sealed partial class GridScene
{
    private bool _common_data_start_load;
    private bool _common_data_ready;

    /// <summary>Whether the scripts have asked for the map since it was last closed or destroyed.</summary>
    private bool _is_wanted;

    /// <summary>Whether the old map's things leave. A map that is asked for meanwhile waits for their end.</summary>
    private bool _isReleasing;

    /// <summary>Whether a listener's mistake has left things of the old map behind. They leave with the next opening.</summary>
    private bool _isOldMapLeft;

    /// <summary>Whether the terrain shows the map that was asked for last.</summary>
    private bool _data_phased;
    private Action? _open_ready_func;

    private bool IsMapLoaded
    {
        get
        {
            var isHandled = GridSceneDataMgr.instance.loadcompletes;
            return isHandled[0] && (EDITOR_USE || (isHandled[1] && isHandled[2]));
        }
    }

    /// <summary>Shows a map, now or once it is loaded.</summary>
    /// <param name="res_cfg_ver">The version of its resource points.</param>
    /// <param name="open_ready_func">
    /// Called once, when the map can be seen. It takes the place of an earlier one that still waits.
    /// </param>
    public void Open(int map_id, int res_cfg_ver, Action? open_ready_func)
    {
        HexCoordinates.hex_center_pos = Vector3.Zero;
        var isOther = (map_id, res_cfg_ver) != (_map_id, _res_cfg_ver);
        (_map_id, _res_cfg_ver) = (map_id, res_cfg_ver);
        _open_ready_func = open_ready_func;
        _is_wanted = true;

        // Those who hear what leaves may open a map, too. The last one wins.
        if (_isReleasing)
            return;
        if (isOther || _isOldMapLeft)
            ReleaseMap();
        GoOn();
    }

    /// <summary>Takes the next step towards the open map. Each load ends here.</summary>
    private void GoOn()
    {
        if (!_is_wanted)
            return;

        var data = GridSceneDataMgr.instance;
        if (!_common_data_start_load)
        {
            LoadCommonData();
        }
        else if (_common_data_ready && !data.start_loads[0])
        {
            (data.map_id, data.cfg_version) = (_map_id, _res_cfg_ver);
            data.LoadFullData(GoOn, EDITOR_USE);
        }
        else if (_common_data_ready && IsMapLoaded)
        {
            OpenImpl();
        }
    }

    private void LoadCommonData()
    {
        _common_data_start_load = true;
        GridTemplateDataMgr.instance.LoadFullData(LoadCommonDataCB, EDITOR_USE);
    }

    private void LoadCommonDataCB()
    {
        _common_data_ready = true;
        GoOn();
    }

    private void OpenImpl()
    {
        if (GridSceneDataMgr.instance.GetData() is not { } map)
        {
            GameLogger.Error("There is no data of map {0}", _map_id);

            // So that the next opening tries again.
            GridSceneDataMgr.instance.Release();
            return;
        }

        ShowData();
        InitCameraData(map);
        _terrain!.SetActive(true);
        is_open = true;
        ResetFogData();
        SetPos(_start_pos, forceUpdate: true);
        CheckAllResReady();
    }

    private void ShowData()
    {
        // While the map loaded, only a part of it could be painted.
        if (!_data_phased)
            GridMinimapHelper.instance.IsOutdated = true;

        if (_terrain == null)
        {
            // It is known only once it is complete: the ready callback may not come from here.
            var terrain = new GridTerrain(CheckAllResReady);
            terrain.Init(EDITOR_USE, USE_RIVER_EX);
            terrain.SetTerrainObjLevel(TERRAIN_OBJ_LEVEL);
            BindChangeFuncs(terrain);
            if (_is_season_set)
                terrain.SetSeason(_season);
            _terrain = terrain;
        }
        else if (!_data_phased)
        {
            _terrain.ParseData();
        }

        _data_phased = true;
    }

    /// <summary>Tells the scripts, once, that the map can be seen.</summary>
    private void CheckAllResReady()
    {
        if (_terrain == null || !_terrain.is_terrain_ready || !_data_phased || !is_open)
            return;

        // The callback may open another map.
        var callback = _open_ready_func;
        _open_ready_func = null;
        callback?.Invoke();
    }
}
