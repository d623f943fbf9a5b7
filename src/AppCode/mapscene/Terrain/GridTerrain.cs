using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// Draws the ground of the open map and what stands on it, for the window that the controller chooses. It stays while maps
/// change. Main thread only.
/// </summary>
/// <param name="onReady">Called each time that the ground becomes ready to be seen.</param>
internal sealed partial class GridTerrain(Action onReady)
{
    private bool _editorUse;
    private SceneObject? _terrain_root;
    private GridSceneData? _scene_data;

    /// <summary>What overlays and the scripts' own objects hang under.</summary>
    public SceneObject? _attach_root { get; private set; }

    /// <summary>What a zoom into a city moves and grows.</summary>
    public SceneObject? _scale_root { get; private set; }

    public void Init(bool editor_use, bool use_river_ex)
    {
        _editorUse = editor_use;
        _useRiver = use_river_ex;
        ParseData();

        _terrain_root = new SceneObject("GRID_TERRAIN_ROOT");
        _attach_root = AddNode("ATTACH_ROOT", _terrain_root);
        _scale_root = AddNode("SCALE_ROOT", _terrain_root);
        HexShowHelper.instance.Attach(_attach_root);

        InitGO_Base(_scale_root);
        Init_Obj(_scale_root);
        EventDispatcher.AddEventListener(GridSceneScale.ModelChangeEvent, UpdateClickLayer);
    }

    /// <summary>Takes the loaded map's data.</summary>
    public void ParseData()
    {
        var data = GridSceneDataMgr.instance;
        if (_scene_data != null || !data.loadcompletes[0])
            GameLogger.Error("parse data later");
        else
            _scene_data = data.GetData();
    }

    /// <summary>Shows a window of cells; the ends are exclusive.</summary>
    public void UpdateRender(int start_r, int start_c, int end_r, int end_c)
    {
        UpdateMesh_Base(start_r, start_c, end_r, end_c, force: false);
        var window = _groundWindow;
        foreach (var item_type in s_itemTypes)
        {
            UpdateItem_Obj(item_type, start_r, start_c, end_r, end_c, force: false);

            // A callback may have moved the view on, or left the map.
            if (_groundWindow != window)
                return;
        }

        HexShowHelper.instance.UpdateRender(start_r, start_c, end_r, end_c, force: false);
    }

    public void SetActive(bool active)
    {
        if (_terrain_root != null)
            _terrain_root.SetActive(active);
    }

    public void ShowAttachRoot(bool is_show) => _attach_root!.SetActive(is_show);

    /// <summary>Forgets the map, after telling the scripts that all of it leaves, and keeps what serves the next one.</summary>
    public void Release()
    {
        ForgetWindows();
        ClearPieces();
        Release_Base();
        _scene_data = null;
    }

    public void Destroy()
    {
        EventDispatcher.RemoveEventListener(GridSceneScale.ModelChangeEvent, UpdateClickLayer);
        Release();
        Destroy_Base();
        ClearCacheObj(not_clear_static: false);
        GridSceneScale.instance.Destroy();
        GridSceneScale.instance.ReleaseBindNode();
        GridTemplateItemMgr.instance.Destroy();
        GridTemplateItemMgr.instance.ReleaseBindNode();
        if (_terrain_root != null)
            _terrain_root.DestroyNow();
    }

    private static SceneObject AddNode(string name, SceneObject parent)
    {
        var node = new SceneObject(name);
        node.Transform.SetParent(parent.Transform, keepWorldPlace: false);
        return node;
    }
}
