using GameEngine.GameData;
using GameEngine.ResNS;

namespace GameEngine.SceneNS;

/// <summary>
/// The scenery of the open overview map: fog, a permanent chunk, and chunks that are loaded when they first come into view and then
/// kept. Calls back once when the initial view is complete.
/// </summary>
internal sealed class BigMap3DSceneHelper
{
    /// <summary>The names of objects on the ground contain this character; those of the ground itself don't.</summary>
    private const char ObjectNameMarker = '[';

    private readonly List<MapChunk> _chunks = [];
    private readonly ResourceHandle _fogFile;
    private MapChunk? _permanentChunk;
    private int _sceneType = -1;

    /// <summary>Whether the map still has to be shown for the first time since it was opened.</summary>
    private bool _isInitialViewPending;
    private bool _isShown;

    /// <summary>
    /// Whether the view's position still has to be set. Cached chunks load immediately, so without this flag the callback could come too
    /// early.
    /// </summary>
    private bool _isOpening;

    private readonly HashSet<int> _visibleCells = [];
    private bool _needsCellUpdate;

    public BigMap3DSceneHelper() => _fogFile = new ResourceHandle(OnFogDataLoaded);

    /// <summary>Called once, when the initial view is complete.</summary>
    public Action? open_ready_func { get; set; }

    /// <summary>Parent of all chunks.</summary>
    public Transform? scene_root { get; set; }

    /// <summary>Starts to load a map, and releases the chunks of any other map. Must be followed by <see cref="EndOpening"/>.</summary>
    public void StartLoad(int scene_type)
    {
        if (scene_type != _sceneType)
            Close(clear_res: true);

        _sceneType = scene_type;
        (_isShown, _isOpening, _isInitialViewPending) = (true, true, true);
        var path = $"scene/BigMap3D/SceneRes/SceneType_{scene_type}/{scene_type}_";
        if (_permanentChunk == null)
        {
            _permanentChunk = new MapChunk(path + "sub_stay.assetbundle", "加载常驻分块失败:", AddPermanentChunk, ShowIfReady);
            for (var chunk = 0; chunk < BigMap3DDataMgr.instance.baseInfo.sub_cnt; chunk++)
                _chunks.Add(new MapChunk($"{path}sub_{chunk:00}.assetbundle", "加载分块失败:", AddChunk, ShowIfReady));
        }

        _permanentChunk.ResetIfFailed();
        _permanentChunk.Load();
        foreach (var chunk in _chunks)
            chunk.ResetIfFailed();

        _fogFile.Load(path + "fog_base.assetbundle");
    }

    /// <summary>Shows the chunks that overlap a rectangle, and loads them if necessary.</summary>
    public void CheckSubPrefab(float check_start_x, float check_end_x, float check_start_z, float check_end_z)
    {
        var bounds = BigMap3DDataMgr.instance.baseInfo.sub_bounds ?? [];
        for (var i = 0; i < _chunks.Count; i++)
        {
            // Minimum x, minimum z, maximum x and maximum z.
            var bound = i < bounds.Length ? bounds[i] : Vector4.Zero;
            _chunks[i].IsInView = check_end_x >= bound.X && check_end_z >= bound.Y && bound.Z >= check_start_x && bound.W >= check_start_z;
        }

        for (var i = 0; i < _chunks.Count; i++)
        {
            if (_chunks[i].IsInView)
                _chunks[i].Load();
        }

        ShowIfReady();
    }

    /// <summary>Must be called when the view's position has been set. Shows the initial view if everything is already loaded.</summary>
    public void EndOpening()
    {
        _isOpening = false;
        ShowIfReady();
    }

    /// <param name="clear_res">Whether to release the chunks, too. Otherwise, they are kept for the next opening.</param>
    public void Close(bool clear_res)
    {
        if (clear_res)
        {
            _permanentChunk?.Release();
            _permanentChunk = null;
            foreach (var chunk in _chunks)
                chunk.Release();
            _chunks.Clear();
        }

        _fogFile.Release();
        if (_isShown)
            SceneFog.Hide();
        _isShown = false;
    }

    public void Destroy()
    {
        Close(clear_res: true);
        scene_root = null;
    }

    public void SetRCObjVisible(int row, int col, bool visible)
    {
        var key = BigMap3DRCNode.GetRCIndex(row, col);
        _needsCellUpdate |= visible ? _visibleCells.Add(key) : _visibleCells.Remove(key);
    }

    public void HideAllRCObj()
    {
        _visibleCells.Clear();
        _needsCellUpdate = true;
    }

    /// <summary>Updates the visibility of small objects. Called once per frame.</summary>
    public void UpdateRCObj()
    {
        if (!_needsCellUpdate)
            return;

        _needsCellUpdate = false;
        foreach (var chunk in _chunks)
        {
            if (chunk.Root is not { ActiveSelf: true })
                continue;

            foreach (var (key, cellObject) in chunk.CellObjects)
            {
                if (cellObject != null && cellObject.ActiveSelf != _visibleCells.Contains(key))
                    cellObject.SetActive(!cellObject.ActiveSelf);
            }
        }
    }

    /// <param name="child_state">One bit per child of the permanent chunk. Child 32 shares bit 0 with child 0, and so on.</param>
    public void SetStayVisible(int child_state)
    {
        var i = 0;
        foreach (var child in _permanentChunk?.Children ?? [])
            child.SetActive((child_state & 1 << i++) != 0);
    }

    public void SetTerrainVisible(bool is_visible) => SetVisible(is_visible, forObjects: false);

    public void SetTerrainObjVisible(bool is_visible) => SetVisible(is_visible, forObjects: true);

    /// <summary>Shows the initial view once it is completely loaded. If the map is closed, this waits until it is opened again.</summary>
    private void ShowIfReady()
    {
        if (!_isShown || _isOpening || _permanentChunk is not { IsDone: true }
            || (_isInitialViewPending && _chunks.Exists(static chunk => chunk is { IsInView: true, IsDone: false })))
        {
            return;
        }

        // Reset the light only for the initial view, because scripts may change it afterwards.
        if (_isInitialViewPending)
            SceneLighting.Show();
        _isInitialViewPending = false;
        foreach (var chunk in _chunks)
            _needsCellUpdate |= chunk.SetActive(chunk.IsInView);

        // Cleared first, because the callback may open another map and set its own.
        var callback = open_ready_func;
        open_ready_func = null;
        callback?.Invoke();
    }

    private void OnFogDataLoaded()
    {
        if (_fogFile.Asset != null)
            SceneFog.Read(_fogFile.Asset)?.Show();
    }

    private void AddPermanentChunk(MapChunk chunk)
    {
        var root = chunk.Root!.Transform;
        root.SetParent(scene_root, keepWorldPosition: false);
        for (var i = 0; i < root.ChildCount; i++)
            StaticBatching.Combine(root.GetChild(i).SceneObject);
    }

    private void AddChunk(MapChunk chunk)
    {
        var root = chunk.Root!;
        root.Transform.SetParent(scene_root, keepWorldPosition: false);
        CollectCellObjects(chunk);
        _needsCellUpdate = true;
        if (root.GetComponent<PrefabLightmapData>() is PrefabLightmapData light)
            light.LoadLightmap(-1);
        StaticBatching.Combine(root);
    }

    private void SetVisible(bool visible, bool forObjects)
    {
        foreach (var child in _chunks.SelectMany(static chunk => chunk.Children))
        {
            if (child.Name.Contains(ObjectNameMarker) == forObjects)
                child.SetActive(visible);
        }
    }

    /// <summary>
    /// Finds the objects that are only shown while their cell is visible. The digits in an object's name are the cell's key.
    /// </summary>
    private static void CollectCellObjects(MapChunk chunk)
    {
        if (!BigMap3DDataMgr.instance.baseInfo.use_rc_sub_obj
            || chunk.Root!.Transform.Find("obj_container/rc_contain") is not Transform container)
        {
            return;
        }

        for (var i = 0; i < container.ChildCount; i++)
        {
            var cellObject = container.GetChild(i).SceneObject;
            if (int.TryParse(string.Concat(cellObject.Name.Where(char.IsAsciiDigit)), out var key))
                chunk.CellObjects[key] = cellObject;
        }
    }
}
