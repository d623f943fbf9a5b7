namespace GameEngine.SceneNS;

/// <summary>
/// The world map. Scripts use it to open a map, move the look point and set the season. Main thread only.
/// </summary>
[LuaVisible]
public sealed partial class GridScene
{
    /// <summary>The <c>editor_type</c> of <see cref="EditorSetRangeData"/> for changes to the terrain.</summary>
    private const int TerrainEditorType = 0;

    /// <summary>Whether the map is loaded from the map editor's files. Only the part for rendering is required then.</summary>
    public bool EDITOR_USE;

    /// <summary>Whether rivers are separate objects instead of textures of the ground.</summary>
    public bool USE_RIVER_EX;

    /// <summary>How many trees a new terrain gets: 0 for none, 1 for half of them, 2 for all.</summary>
    public int TERRAIN_OBJ_LEVEL = 2;

    private static readonly SessionSingleton<GridScene> s_instance = new(static () => new GridScene(), static scene => scene.Destroy());

    private int _mapId;
    private int _resourcePointVersion;

    /// <summary>Created for the first map and reused by later ones until <see cref="Destroy"/>.</summary>
    private GridTerrain? _terrain;

    private GridObjChangeFunc? _onObjectsAdded;
    private GridObjChangeFunc? _onObjectsRemoved;
    private GridObjChangeFunc? _onCityAdded;
    private GridObjChangeFunc? _onCityRemoved;
    private GridObjChangeFunc? _onDataAdded;
    private GridObjChangeFunc? _onDataRemoved;
    private GridResDataPush? _onResourcesAdded;

    private GridScene() => DNLightMgr.Init();

    public static GridScene instance => s_instance.Value;

    /// <summary>Whether a map is shown. Stays true while another map loads and after <see cref="Destroy"/>.</summary>
    public bool is_open { get; private set; }

    /// <summary>Whether the ground or objects on it are still loading.</summary>
    public bool IsLoading => _terrain is { is_terrain_ready: false } || GridObjResHelper.instance.IsLoading;

    public int GetMapID() => _mapId;

    public int GetResCfgVer() => _resourcePointVersion;

    /// <summary>Hides the map but keeps it in memory. A map that is still loading won't be shown.</summary>
    public void Close()
    {
        _isOpenRequested = false;
        is_open = false;
        _terrain?.SetActive(false);
    }

    /// <summary>Releases everything that belongs to the map.</summary>
    public void Destroy()
    {
        ReleaseMap();

        // A callback during the release may have requested another map.
        _isOpenRequested = false;
        _terrain?.Destroy();
        _terrain = null;
        HexShowHelper.instance.Destroy();
        (_mapId, _resourcePointVersion) = (0, 0);
        GridObjResHelper.instance.Destroy();
    }

    public void SetGridObjChangeFunc(
        GridObjChangeFunc? obj_add_func, GridObjChangeFunc? obj_del_func,
        GridObjChangeFunc? npccity_add_func, GridObjChangeFunc? npccity_del_func,
        GridObjChangeFunc? data_add_func, GridObjChangeFunc? data_del_func, GridResDataPush? resdata_push_func)
    {
        BindChangeFunc_Obj(obj_add_func, obj_del_func);
        BindChangeFunc_NPCCity(npccity_add_func, npccity_del_func);
        BindChangeFunc_Data(data_add_func, data_del_func);
        BindChangeFunc_ResData(resdata_push_func);
    }

    /// <summary>Sets the callbacks for blocks of 10 × 10 cells that enter or leave the view.</summary>
    public void BindChangeFunc_Obj(GridObjChangeFunc? obj_add_func, GridObjChangeFunc? obj_del_func)
    {
        (_onObjectsAdded, _onObjectsRemoved) = (obj_add_func, obj_del_func);
        _terrain?.BindChangeFunc_Obj(obj_add_func, obj_del_func);
    }

    /// <summary>
    /// Sets the callbacks for cities that enter or leave the view. Their arguments are the city's configuration ID and cell.
    /// </summary>
    public void BindChangeFunc_NPCCity(GridObjChangeFunc? npccity_add_func, GridObjChangeFunc? npccity_del_func)
    {
        (_onCityAdded, _onCityRemoved) = (npccity_add_func, npccity_del_func);
        _terrain?.BindChangeFunc_NPCCity(npccity_add_func, npccity_del_func);
    }

    /// <summary>Sets the callbacks for blocks of 50 × 50 cells that enter or leave the view.</summary>
    public void BindChangeFunc_Data(GridObjChangeFunc? data_add_func, GridObjChangeFunc? data_del_func)
    {
        (_onDataAdded, _onDataRemoved) = (data_add_func, data_del_func);
        _terrain?.BindChangeFunc_Data(data_add_func, data_del_func);
    }

    public void BindChangeFunc_ResData(GridResDataPush? resdata_push_func)
    {
        _onResourcesAdded = resdata_push_func;
        _terrain?.BindChangeFunc_ResData(resdata_push_func);
    }

    /// <summary>
    /// Sets the map editor's callback for blocks that come into view or whose states change. Has no effect before the first map is open,
    /// and is lost after <see cref="Destroy"/>.
    /// </summary>
    public void BindChangeFunc_Logic(GridObjChangeFunc? logic_change_func) => _terrain?.BindChangeFunc_Logic(logic_change_func);

    public void SetLogicChangeFunc(GridObjChangeFunc? logic_change_func) => BindChangeFunc_Logic(logic_change_func);

    // The following functions query the open map. Until the map file in question is loaded, they return 0, an empty string or null.

    /// <summary>Gets the state and sub-state to which a cell belongs.</summary>
    public void GetRCState(int r, int c, out int state_id, out int sub_state)
    {
        (state_id, sub_state) = (0, 0);
        if (GetMapIfLoaded(GridSceneDataMgr.LogicPart) is not { } map)
            return;

        map.GetSubStateByRC(r, c, out var state, out var subState);
        (state_id, sub_state) = (state, subState);
    }

    /// <summary>The position of a cell's state and sub-state in the sort order of the map's states.</summary>
    public int GetRCStateOrder(int r, int c) =>
        GetMapIfLoaded(GridSceneDataMgr.LogicPart) is { } map ? map.fullstate_order_dic.GetValueOrDefault(map.GetFullStateByRC(r, c)) : 0;

    public int GetFullStateOrder(int state, int sub_state) =>
        GridSceneDataMgr.instance.GetData()?.fullstate_order_dic.GetValueOrDefault((byte)(state * 16 + sub_state)) ?? 0;

    /// <summary>The terrain type at a cell's center.</summary>
    public int GetRCRenderLayer(int r, int c)
    {
        if (GetMapIfLoaded(GridSceneDataMgr.RenderPart) is not { } map)
            return 0;

        var square = HexCoordinates.WorldToRenderRC(HexCoordinates.RCToWorld(r, c));
        return map.GetRenderData(square.x, square.y).GetLayerType();
    }

    /// <summary>The most common terrain type in a cell's block.</summary>
    public int GetTextureMainType(int r, int c) => GridSceneDataMgr.instance.GetData()?.GetDefaultRenderLayer(r, c) ?? 0;

    /// <summary>RC index, type (starting at 1) and level of the resource point on a cell; zeros if there is none.</summary>
    public Vector3 GetResInfoByRC(int r, int c)
    {
        var info = Vector3.Zero;
        GridSceneDataMgr.instance.GetData()?.GetResInfoByRC(r, c, out info);
        return info;
    }

    /// <summary>The timestamp of the resource points, which serves as their version.</summary>
    public string GetResTimeVersion() => GetMapIfLoaded(GridSceneDataMgr.LogicPart)?.version_str ?? "";

    public int GetGridBuildCnt() => GetMapIfLoaded(GridSceneDataMgr.ResourcePart)?.GetGridBuildCnt() ?? 0;

    /// <summary>RC index, type (starting at 1), level and owner of each building. Always empty in the game.</summary>
    public Vector4[]? GetGridBuildList() => GetMapIfLoaded(GridSceneDataMgr.ResourcePart)?.GetGridBuildList();

    /// <summary>Whether a cell is in a block that players never see.</summary>
    public bool IsRCInvalidRange(int r, int c)
    {
        if (GridSceneDataMgr.instance.GetData()?.VisibleAreaLimits is not (var rows, var cols))
            return false;

        var block = GridSceneDefine.GetObjRC(r, c);
        return !IsBetween(block.y, rows[block.x]) || !IsBetween(block.x, cols[block.y]);
    }

    /// <summary>Redraws the ground after one of its squares has changed.</summary>
    public void EditorRefrashGrid(int grid_r, int grid_c) => _terrain?.EditorRefrashGrid(grid_r, grid_c);

    /// <summary>Redraws the visible ground.</summary>
    [LuaVisible(false)]
    public void EditorRefreshGrid() => _terrain?.EditorRefrashTerrain();

    public void EditorRefrashLogic() => _terrain?.EditorRefrashLogic();

    /// <summary>Redraws the overlays and the minimap after a brush has changed cells. Doesn't change any cells itself.</summary>
    /// <param name="editor_type">0 for terrain, 1 for states, 2 for the players' starting positions.</param>
    public void EditorSetRangeData(int editor_type, int row, int col, int brush_size, int tex_type)
    {
        if (editor_type != TerrainEditorType)
            Overlays.ForceRefrash();
        GridMinimapHelper.instance.minimap_dirty = true;
    }

    /// <summary>Whether a water cell has a neighbor that is land. Map designers must avoid this.</summary>
    [LuaVisible(false)]
    public static bool CheckWaterLinkErr(GridSceneData scene_data, int row, int col)
    {
        foreach (var cell in HexNeighbors.GetDistRC(row, col, 1))
        {
            scene_data.GetSubStateByRC(cell.x, cell.y, out var state, out var subState);
            if (!GridSceneScale.IsWater(state, subState))
                return true;
        }

        return false;
    }

    /// <summary>Loads the map's files without showing the map.</summary>
    /// <param name="test_type">0 to 2 for a single file, -1 for all.</param>
    public void TestMemory(int test_type, Action? loadcallback)
    {
        if (test_type < 0)
            GridSceneDataMgr.instance.LoadFullData(loadcallback, loadFromXML: false);
        else
            GridSceneDataMgr.instance.LoadSubBinData(test_type, loadcallback);
    }

    /// <summary>Sets the callback for the moment when the city's battle can start. It is called once per zoom.</summary>
    public void SetScaleBattleStartFunc(BattleStartFunc? func) => GridSceneScale.instance.SetBattleStartFunc(func);

    /// <param name="city_battle_type">0 for the default zoom; other values zoom into a battle.</param>
    /// <param name="start_func">Called when the city's details appear.</param>
    /// <param name="end_func">Called when the zoom is complete.</param>
    public void StartBattleScale(Vector2i rc, int city_battle_type, Action? start_func, Action? end_func) =>
        GridSceneScale.instance.StartScale(rc, city_battle_type, start_func, end_func);

    /// <param name="start_func">Called when the map's objects reappear.</param>
    /// <param name="end_func">Called when the view is back at its original scale.</param>
    public void EndBattleScale(Action? start_func, Action? end_func) => GridSceneScale.instance.EndScale(start_func, end_func);

    /// <summary>Releases the current map's data and objects, but keeps the terrain for the next map.</summary>
    private void ReleaseMap()
    {
        _isReleasing = _isReleaseIncomplete = true;
        _isTerrainCurrent = false;
        try
        {
            GridSceneScale.instance.Stop();

            // The terrain comes first, because it notifies the scripts of everything it removes, and they may query the old map's data.
            _terrain?.Release();
        }
        finally
        {
            _isReleasing = false;
        }

        GridSceneDataMgr.instance.Release();
        HexShowHelper.instance.Release();
        ResetVisibleBlocks();
        _isReleaseIncomplete = false;
    }

    private void BindChangeFuncs(GridTerrain terrain)
    {
        terrain.BindChangeFunc_Obj(_onObjectsAdded, _onObjectsRemoved);
        terrain.BindChangeFunc_NPCCity(_onCityAdded, _onCityRemoved);
        terrain.BindChangeFunc_Data(_onDataAdded, _onDataRemoved);
        terrain.BindChangeFunc_ResData(_onResourcesAdded);
    }

    private static GridSceneData? GetMapIfLoaded(int mapPart) =>
        GridSceneDataMgr.instance.loadcompletes[mapPart] ? GridSceneDataMgr.instance.GetData() : null;
}

/// <summary>
/// Called when a block or city enters or leaves the view, with the block's row and column or the city's configuration ID and cell.
/// </summary>
[LuaVisible]
public delegate void GridObjChangeFunc(int first, int second);

/// <summary>Called with a block's resource points once it is in view, and again after <see cref="GridScene.SetSeason"/>.</summary>
/// <param name="res_info_list">
/// RC index, type and level of the resource point on each cell, row by row; zeros if the cell has none. The array is reused.
/// </param>
[LuaVisible]
public delegate void GridResDataPush(int row, int col, Vector3[] res_info_list);

/// <summary>Called with the window of cells in view. The end row and column are exclusive.</summary>
[LuaVisible]
public delegate void ViewRefrashFunc(int start_row, int start_col, int end_row, int end_col);
