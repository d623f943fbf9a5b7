using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// Draws the ground, its overlays and decoration around the point that the player looks at. Reused when the map changes. Main thread only.
/// </summary>
/// <param name="onReady">Called whenever the terrain has become ready to be shown.</param>
internal sealed partial class GridTerrain(Action onReady)
{
    private bool _isEditor;
    private SceneObject? _terrainRoot;
    private Ground _ground = null!;
    private int _season;

    /// <summary>The parent of the overlays and of the scripts' own objects.</summary>
    public SceneObject? _attach_root { get; private set; }

    /// <summary>The parent of everything that is scaled while the view zooms into a city.</summary>
    public SceneObject? _scale_root { get; private set; }

    public WeatherOverlay Weather => _ground.Weather;

    /// <summary>Whether the ground's materials, the season's texture and all river models are loaded.</summary>
    public bool is_terrain_ready => _ground.IsReady && _loadingRiverCount == 0;

    private GridSceneData? Map => _ground.Map;

    public void Init(bool editor_use, bool use_river_ex)
    {
        _isEditor = editor_use;
        _terrainRoot = new SceneObject("GRID_TERRAIN_ROOT");
        _attach_root = AddNode("ATTACH_ROOT", _terrainRoot);
        _scale_root = AddNode("SCALE_ROOT", _terrainRoot);
        HexShowHelper.instance.Attach(_attach_root);

        _ground = new Ground(_scale_root, editor_use, UpdateClickLayer, TellIfReady) { UsesRivers = use_river_ex };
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
            if (_ground.Window != window)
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
        RefreshSeasonPieces();
    }

    public void SetUseRiverState(bool is_use)
    {
        _ground.UsesRivers = is_use;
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

    public void ShowAttachRoot(bool is_show) => _attach_root!.SetActive(is_show);

    /// <summary>Releases the map and notifies the scripts that its content was removed. Keeps what the next map can reuse.</summary>
    public void Release()
    {
        ResetWindows();
        _pieces.ClearLeavingPieces();
        _ground.Clear();
    }

    public void Destroy()
    {
        EventDispatcher.RemoveEventListener(GridSceneScale.ModelChangeEvent, UpdateClickLayer);
        Release();
        _ground.Destroy();
        _pieces.Clear();
        GridSceneScale.instance.Destroy();
        GridSceneScale.instance.ReleaseBindNode();
        GridTemplateItemMgr.instance.Destroy();
        GridTemplateItemMgr.instance.ReleaseBindNode();
        if (_terrainRoot != null)
            _terrainRoot.DestroyNow();
    }

    internal static SceneObject AddNode(string name, SceneObject parent)
    {
        var node = new SceneObject(name);
        node.Transform.SetParent(parent.Transform, keepWorldPlace: false);
        return node;
    }

    private void TellIfReady()
    {
        if (is_terrain_ready)
            onReady();
    }
}
