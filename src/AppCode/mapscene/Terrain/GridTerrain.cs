using GameEngine.Utils;
using static GameEngine.SceneNS.DecorationPool;

namespace GameEngine.SceneNS;

/// <summary>
/// Draws the ground, its overlays and decoration around the point that the player looks at. Reused when the map changes. Main thread only.
/// </summary>
/// <param name="onReady">Called whenever the terrain has become ready to be shown.</param>
internal sealed partial class GridTerrain(Action onReady)
{
    private static readonly Vector3 s_clickLayerSize = new(512, 0.3f, 512);
    private static readonly int[] s_riverShapes = [2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15];
    private static readonly Vector3 s_squareCenter = new Vector3(1, 0, 1) * GridSceneDefine.GRID_SIZE / 2;

    private bool _isEditorMode;
    private SceneObject? _terrainRoot;
    private Ground _ground = null!;
    private int _season;
    private SceneObject? _clickLayer;
    private Vector3 _scaleRootPosition;
    private int _loadingRiverCount = s_riverShapes.Length + GridSceneDefine.MultiSquareRiverIds.Length;

    // The blocks and cells whose content was reported to the scripts.
    private readonly HashSet<int> _reportedResourceBlocks = [];
    private readonly HashSet<int> _reportedStateBlocks = [];
    private readonly HashSet<int> _reportedCityCells = [];

    /// <summary>The result of <see cref="GetGridResInfo"/>, reused by each call.</summary>
    private readonly Vector3[] _blockResources = new Vector3[GridSceneDefine.obj_update_rc * GridSceneDefine.obj_update_rc];

    private GridObjChangeFunc? _onObjectsAdded;
    private GridObjChangeFunc? _onObjectsRemoved;
    private GridObjChangeFunc? _onCityAdded;
    private GridObjChangeFunc? _onCityRemoved;
    private GridObjChangeFunc? _onDataAdded;
    private GridObjChangeFunc? _onDataRemoved;
    private GridResDataPush? _onResourcesAdded;
    private GridObjChangeFunc? _onStatesChanged;

    /// <summary>The parent of the overlays and of the scripts' own objects.</summary>
    public SceneObject? _attach_root { get; private set; }

    /// <summary>The parent of everything that is scaled while the view zooms into a city.</summary>
    public SceneObject? _scale_root { get; private set; }

    public GroundWeather Weather => _ground.Weather;

    /// <summary>Whether the ground's materials, the season's texture and all river models are loaded.</summary>
    public bool is_terrain_ready => _ground.IsReady && _loadingRiverCount == 0;

    private GridSceneData? Map => _ground.Map;

    public void Init(bool editor_use, bool use_river_ex)
    {
        _isEditorMode = editor_use;
        _terrainRoot = new SceneObject("GRID_TERRAIN_ROOT");
        _attach_root = AddNode("ATTACH_ROOT", _terrainRoot);
        _scale_root = AddNode("SCALE_ROOT", _terrainRoot);
        HexShowHelper.instance.Attach(_attach_root);

        _ground = new Ground(_scale_root, editor_use, UpdateClickLayer, NotifyIfReady) { UsesRiverObjects = use_river_ex };
        ParseData();
        AddClickLayer(_ground.Node);
        _ground.Load();
        InitObjects(_scale_root);
        EventDispatcher.AddEventListener(GridSceneScale.ModelChangeEvent, UpdateClickLayer);
    }

    /// <summary>Gets the data of the map that was loaded.</summary>
    public void ParseData()
    {
        var data = GridSceneDataMgr.instance;
        if (Map != null || !data.loadcompletes[GridSceneDataMgr.RenderPart])
            GameLogger.Error("parse data later");
        else
            _ground.Map = data.GetData();
    }

    /// <summary>Shows a window of cells. The end row and column are exclusive.</summary>
    public void UpdateRender(int start_r, int start_c, int end_r, int end_c)
    {
        var window = new CellWindow(start_r, start_c, end_r, end_c);
        _ground.Show(window);
        foreach (var item_type in s_itemTypes)
        {
            UpdateItems(item_type, start_r, start_c, end_r, end_c);

            // A callback may have moved the view or released the map.
            if (_ground.VisibleCells != window)
                return;
        }

        HexShowHelper.instance.UpdateRender(start_r, start_c, end_r, end_c, force: false);
    }

    /// <param name="season_id">0 spring, 1 summer, 2 autumn, 3 winter.</param>
    public void SetSeason(int season_id)
    {
        _season = season_id;
        _ground.SetSeason(season_id);
        GridSceneScale.instance.SetSeason(season_id);
        GridTemplateItemMgr.instance.SetSeason(season_id);

        // Called last, because its callbacks may set another season.
        RefreshSeasonalDecorations();
    }

    public void SetUseRiverState(bool is_use)
    {
        _ground.UsesRiverObjects = is_use;
        _ground.Refresh();
        RefrashObj();
    }

    /// <summary>Redraws the visible ground.</summary>
    public void EditorRefrashTerrain() => _ground.Refresh();

    /// <summary>Redraws the ground after one of its squares has changed.</summary>
    public void EditorRefrashGrid(int r, int c) => _ground.Refresh(r, c);

    public void SetActive(bool active)
    {
        if (_terrainRoot != null)
            _terrainRoot.SetActive(active);
    }

    public void SetAttachRootVisible(bool visible) => _attach_root!.SetActive(visible);

    /// <summary>Releases the map and notifies the scripts that its content was removed. Keeps what the next map can reuse.</summary>
    public void Release()
    {
        ResetBlockWindows();
        _decorationPool.ClearPreviousSeason();
        _ground.Clear();
    }

    public void Destroy()
    {
        EventDispatcher.RemoveEventListener(GridSceneScale.ModelChangeEvent, UpdateClickLayer);
        Release();
        _ground.Destroy();
        _decorationPool.Clear();
        GridSceneScale.instance.Destroy();
        GridSceneScale.instance.ReleaseBindNode();
        GridTemplateItemMgr.instance.Destroy();
        GridTemplateItemMgr.instance.ReleaseBindNode();
        if (_terrainRoot != null)
            _terrainRoot.DestroyNow();
    }

    /// <summary>Sets the pivot of the zoom. At scale 1 this has no visible effect.</summary>
    public void SetScaleRootPos(Vector3 pos)
    {
        _scaleRootPosition = pos;
        _scale_root!.Transform.LocalPosition = pos;
        _ground.Node.Transform.LocalPosition = GetScaleDelataPos(Vector3.Zero);
        _objectRoot!.Transform.LocalPosition = GetScaleDelataPos(Vector3.Zero);
    }

    public void SetScaleRootScale(float scale) => _scale_root!.Transform.LocalScale = new Vector3(scale);

    /// <summary>Converts a position on the map to the local space of the scaled root.</summary>
    public Vector3 GetScaleDelataPos(Vector3 pos) => pos - _scaleRootPosition;

    // The scripts' callbacks. Binding a callback doesn't report what is already in view.
    public void BindChangeFunc_Obj(GridObjChangeFunc? obj_add_func, GridObjChangeFunc? obj_del_func) =>
        (_onObjectsAdded, _onObjectsRemoved) = (obj_add_func, obj_del_func);

    public void BindChangeFunc_NPCCity(GridObjChangeFunc? npccity_add_func, GridObjChangeFunc? npccity_del_func) =>
        (_onCityAdded, _onCityRemoved) = (npccity_add_func, npccity_del_func);

    public void BindChangeFunc_Data(GridObjChangeFunc? data_add_func, GridObjChangeFunc? data_del_func) =>
        (_onDataAdded, _onDataRemoved) = (data_add_func, data_del_func);

    public void BindChangeFunc_ResData(GridResDataPush? resdata_push_func) => _onResourcesAdded = resdata_push_func;

    public void BindChangeFunc_Logic(GridObjChangeFunc? logic_change_func) => _onStatesChanged = logic_change_func;

    /// <summary>Returns the resource points of a block's cells. The array is reused by the next call.</summary>
    public Vector3[] GetGridResInfo(int row, int col)
    {
        const int size = GridSceneDefine.obj_update_rc;
        for (var i = 0; i < _blockResources.Length && Map != null; i++)
        {
            Map.GetResInfoByRC(row * size + i / size, col * size + i % size, out _blockResources[i]);
        }

        return _blockResources;
    }

    internal static SceneObject AddNode(string name, SceneObject parent)
    {
        var node = new SceneObject(name);
        node.Transform.SetParent(parent.Transform, keepWorldPosition: false);
        return node;
    }

    private void NotifyIfReady()
    {
        if (is_terrain_ready)
            onReady();
    }

    private void AddClickLayer(SceneObject parent)
    {
        _clickLayer = AddNode("ClickLayer", parent);
        _clickLayer.Layer = Layers.IndexOf(LayerType.LAYER_GRONDEL);
        _clickLayer.AddComponent<BoxCollider>().Size = s_clickLayerSize;
    }

    /// <summary>Centers the click collider on the visible ground, or on the city while the view zooms in or out.</summary>
    private void UpdateClickLayer()
    {
        var zoom = GridSceneScale.instance;
        var plane = _clickLayer!.Transform;
        if (zoom.GetIsInScaleModel() && !zoom.IsInScale())
        {
            plane.Position = zoom.GetCenterWorldPos();
            return;
        }

        plane.LocalPosition = _ground.Center;
    }

    /// <summary>Loads all river models before the map is shown so that rivers don't appear late.</summary>
    private void PrewarmRivers()
    {
        foreach (var shape in s_riverShapes)
            PrewarmRiver(UID_RANGE_RIVER + 10 * shape, shape);
        foreach (var link in GridSceneDefine.MultiSquareRiverIds)
            PrewarmRiver(GetLinkedRiverKey(link), link);
    }

    private void PrewarmRiver(int cache_id, int shape) =>
        _decorationPool.Return(_decorationPool.Load(cache_id, GetRiverAsset(shape), LayerType.LAYER_DEFAULT, () =>
        {
            _loadingRiverCount--;
            NotifyIfReady();
        }));

    private static int GetLinkedRiverKey(int riverId) => UID_RANGE_RIVER_LINK + 1 + 10 * riverId;

    private static DecorationAsset GetRiverAsset(int shape) => new(GridSceneDefine.MAIN_TYPE_RIVER, shape, "加载河道失败:{0}");

    private void ReportResources(int blockKey, int row, int col)
    {
        // The previous callback may have moved the view.
        if (_objectWindow.ReportedBlocks.Contains(blockKey) && _reportedResourceBlocks.Add(blockKey))
            _onResourcesAdded?.Invoke(row, col, GetGridResInfo(row, col));
    }

    private void ReportStates(int blockKey)
    {
        if (!_isEditorMode || !_objectWindow.ReportedBlocks.Contains(blockKey) || !_reportedStateBlocks.Add(blockKey))
            return;

        GridSceneDefine.GetRC(blockKey, out var row, out var col);
        _onStatesChanged?.Invoke(row, col);
    }

    private void ReportCities(int blockKey)
    {
        if (GetBlockCityIds(blockKey) is not { } cities)
            return;

        foreach (var (cell, id) in cities)
        {
            // The previous callback may have moved the view.
            if (_onCityAdded != null && _cityWindow.ReportedBlocks.Contains(blockKey) && _reportedCityCells.Add(cell))
                _onCityAdded(id, cell);
        }
    }

    private void ReportRemovedCities(int blockKey)
    {
        if (GetBlockCityIds(blockKey) is not { } cities)
            return;

        foreach (var (cell, id) in cities)
        {
            // The previous callback may have brought the block back into view.
            if (_onCityRemoved != null && !_cityWindow.ReportedBlocks.Contains(blockKey) && _reportedCityCells.Remove(cell))
                _onCityRemoved(id, cell);
        }
    }

    /// <summary>Returns the configuration IDs of a block's cities, by their cells.</summary>
    private Dictionary<int, int>? GetBlockCityIds(int blockKey) => Map?.grid_rc_npccity_dic.GetValueOrDefault(blockKey);
}

/// <summary>Identifies the asset of a decoration object.</summary>
/// <param name="ErrorFormat">
/// The error message if the asset can't be loaded. It can contain the subtype {0}, level {1}, season {2}, snow {3} and path type {4}.
/// </param>
internal readonly record struct DecorationAsset(
    int MainType, int SubType, string ErrorFormat, int Level = 0, int Season = 0, bool HasSnow = false, int PathType = 0)
{
    public void LogFailure() => GameLogger.Error(ErrorFormat, SubType, Level, Season, HasSnow, PathType);
}
