using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Opens a map in steps: loads the templates once, then the map's files, then the terrain.
public sealed partial class GridScene
{
    private bool _areTemplatesRequested;
    private bool _areTemplatesLoaded;

    /// <summary>Whether the scripts opened a map and haven't closed or destroyed it since.</summary>
    private bool _isOpenRequested;

    /// <summary>Whether the previous map is being released. Until that is done, requests to open a map are only stored.</summary>
    private bool _isReleasing;

    /// <summary>
    /// Whether an exception in a callback interrupted the release of the previous map. The next opening then repeats the release.
    /// </summary>
    private bool _isReleaseIncomplete;

    /// <summary>Whether the terrain shows the map that was requested last.</summary>
    private bool _isTerrainCurrent;
    private Action? _onOpened;

    private bool IsMapLoaded
    {
        get
        {
            var isPartLoaded = GridSceneDataMgr.instance.loadcompletes;
            return isPartLoaded[0] && (EDITOR_USE || (isPartLoaded[1] && isPartLoaded[2]));
        }
    }

    /// <summary>Shows a map as soon as it is loaded.</summary>
    /// <param name="res_cfg_ver">The version of the map's resource points.</param>
    /// <param name="open_ready_func">Called when the map becomes visible. Replaces the callback of an earlier request.</param>
    public void Open(int map_id, int res_cfg_ver, Action? open_ready_func)
    {
        HexCoordinates.hex_center_pos = Vector3.Zero;
        var isOtherMap = (map_id, res_cfg_ver) != (_mapId, _resourcePointVersion);
        (_mapId, _resourcePointVersion) = (map_id, res_cfg_ver);
        _onOpened = open_ready_func;
        _isOpenRequested = true;

        // Callbacks during the release may open a map, too. The last request wins.
        if (_isReleasing)
            return;
        if (isOtherMap || _isReleaseIncomplete)
            ReleaseMap();
        ContinueOpening();
    }

    /// <summary>Performs the next step of opening the map. Called again after each load.</summary>
    private void ContinueOpening()
    {
        if (!_isOpenRequested)
            return;

        var data = GridSceneDataMgr.instance;
        if (!_areTemplatesRequested)
        {
            LoadTemplates();
        }
        else if (_areTemplatesLoaded && !data.start_loads[0])
        {
            (data.map_id, data.cfg_version) = (_mapId, _resourcePointVersion);
            data.LoadFullData(ContinueOpening, EDITOR_USE);
        }
        else if (_areTemplatesLoaded && IsMapLoaded)
        {
            FinishOpening();
        }
    }

    private void LoadTemplates()
    {
        _areTemplatesRequested = true;
        GridTemplateDataMgr.instance.LoadFullData(OnTemplatesLoaded, EDITOR_USE);
    }

    private void OnTemplatesLoaded()
    {
        _areTemplatesLoaded = true;
        ContinueOpening();
    }

    private void FinishOpening()
    {
        if (GridSceneDataMgr.instance.GetData() is not { } map)
        {
            GameLogger.Error("There is no data of map {0}", _mapId);

            // Release the failed load so that the next opening tries again.
            GridSceneDataMgr.instance.Release();
            return;
        }

        PrepareTerrain();
        InitCameraData(map);
        _terrain!.SetActive(true);
        is_open = true;
        ResetFogData();
        SetPos(_requestedLookPoint, forceUpdate: true);
        NotifyIfReady();
    }

    private void PrepareTerrain()
    {
        // The minimap may have been painted from incomplete data while the map was loading.
        if (!_isTerrainCurrent)
            GridMinimapHelper.instance.IsOutdated = true;

        if (_terrain == null)
        {
            // The field is only set after the setup, so that NotifyIfReady ignores callbacks that come too early.
            var terrain = new GridTerrain(NotifyIfReady);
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

    /// <summary>Calls the scripts' callback once the map is visible.</summary>
    private void NotifyIfReady()
    {
        if (_terrain == null || !_terrain.is_terrain_ready || !_isTerrainCurrent || !is_open)
            return;

        // Cleared first, since the callback may open another map.
        var callback = _onOpened;
        _onOpened = null;
        callback?.Invoke();
    }
}
