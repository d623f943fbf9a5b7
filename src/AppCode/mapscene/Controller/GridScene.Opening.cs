using GameEngine.Utils;

namespace GameEngine.SceneNS;

// The way to an open map: templates once, then the map's files, then the terrain.
public sealed partial class GridScene
{
    private bool _isCommonDataRequested;
    private bool _isCommonDataReady;

    /// <summary>Whether the scripts have asked for the map since it was last closed or destroyed.</summary>
    private bool _isWanted;

    /// <summary>Whether the old map's things leave. A map that is asked for meanwhile waits for their end.</summary>
    private bool _isReleasing;

    /// <summary>Whether a listener's mistake has left things of the old map behind. They leave with the next opening.</summary>
    private bool _isOldMapLeft;

    /// <summary>Whether the terrain shows the map that was asked for last.</summary>
    private bool _isTerrainCurrent;
    private Action? _onOpened;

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
        var isOther = (map_id, res_cfg_ver) != (_mapId, _resourceVersion);
        (_mapId, _resourceVersion) = (map_id, res_cfg_ver);
        _onOpened = open_ready_func;
        _isWanted = true;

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
        if (!_isWanted)
            return;

        var data = GridSceneDataMgr.instance;
        if (!_isCommonDataRequested)
        {
            LoadCommonData();
        }
        else if (_isCommonDataReady && !data.start_loads[0])
        {
            (data.map_id, data.cfg_version) = (_mapId, _resourceVersion);
            data.LoadFullData(GoOn, EDITOR_USE);
        }
        else if (_isCommonDataReady && IsMapLoaded)
        {
            FinishOpening();
        }
    }

    private void LoadCommonData()
    {
        _isCommonDataRequested = true;
        GridTemplateDataMgr.instance.LoadFullData(OnCommonDataLoaded, EDITOR_USE);
    }

    private void OnCommonDataLoaded()
    {
        _isCommonDataReady = true;
        GoOn();
    }

    private void FinishOpening()
    {
        if (GridSceneDataMgr.instance.GetData() is not { } map)
        {
            GameLogger.Error("There is no data of map {0}", _mapId);

            // So that the next opening tries again.
            GridSceneDataMgr.instance.Release();
            return;
        }

        ShowTerrain();
        InitCameraData(map);
        _terrain!.SetActive(true);
        is_open = true;
        ResetFogData();
        SetPos(_wantedLookPoint, forceUpdate: true);
        TellIfReady();
    }

    private void ShowTerrain()
    {
        // While the map loaded, only a part of it could be painted.
        if (!_isTerrainCurrent)
            GridMinimapHelper.instance.IsOutdated = true;

        if (_terrain == null)
        {
            // It is known only once it is complete: the ready callback may not come from here.
            var terrain = new GridTerrain(TellIfReady);
            terrain.Init(EDITOR_USE, USE_RIVER_EX);
            terrain.SetTerrainObjLevel(TERRAIN_OBJ_LEVEL);
            BindChangeFuncs(terrain);
            if (_isSeasonSet)
                terrain.SetSeason(_season);
            _terrain = terrain;
        }
        else if (!_isTerrainCurrent)
        {
            _terrain.ParseData();
        }

        _isTerrainCurrent = true;
    }

    /// <summary>Tells the scripts, once, that the map can be seen.</summary>
    private void TellIfReady()
    {
        if (_terrain == null || !_terrain.is_terrain_ready || !_isTerrainCurrent || !is_open)
            return;

        // The callback may open another map.
        var callback = _onOpened;
        _onOpened = null;
        callback?.Invoke();
    }
}
