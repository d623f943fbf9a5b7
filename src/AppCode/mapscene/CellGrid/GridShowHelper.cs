using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// Named grids (TGS) over the world map, for the map editor. The grids follow the view, show colored cells and report pointer events.
/// Unknown names are ignored. Main thread only.
/// </summary>
public static class GridShowHelper
{
    public const string tgs_file_name = "scene/GridScene/tgs_prefab.assetbundle";
    private const int RightMouseButton = 1;

    private static readonly SessionSingleton<Dictionary<string, TGS_INFO>> s_gridsByName = new(static () => [], static _ => DestroyGrids());

    private static SceneObject? s_gridRoot;

    /// <summary>
    /// Adds a grid, which reports all pointer events. If the grid already exists, <paramref name="need_click"/> and
    /// <paramref name="need_enter"/> set which events it reports from now on.
    /// </summary>
    /// <param name="callback">Called when the grid is loaded, or immediately if it already exists.</param>
    public static void CreateTGS(string tgs_name, Action? callback, bool need_click, bool need_enter, GridTopology poly_type)
    {
        if (GetTGSInfo(tgs_name) is { } existing)
        {
            (existing.need_click, existing.need_enter) = (need_click, need_enter);
            callback?.Invoke();
            return;
        }

        CreateRoot();
        var info = new TGS_INFO { poly_type = poly_type, poly_dirty = true, need_enter = true, need_click = true };
        info.load_go = new LoadGoItem(
            tgs_file_name, loaded => OnLoaded(tgs_name, info, loaded, callback), static () => GameLogger.Error("加载tgs_prefab失败!"), null);
        s_gridsByName.Value.Add(tgs_name, info);
        info.load_go.StartLoad(permanentHold: false);
    }

    public static void DisposeTGS(string tgs_name)
    {
        if (s_gridsByName.Value.Remove(tgs_name, out var info))
            info.load_go!.Dispose();
    }

    public static void ClearAllTGS()
    {
        foreach (var info in s_gridsByName.Value.Values)
            info.load_go!.Dispose();
        s_gridsByName.Value.Clear();
    }

    public static CellGrid? GetTGS(string tgs_name) => GetTGSInfo(tgs_name)?.tgs;

    public static TGS_INFO? GetTGSInfo(string tgs_name) => s_gridsByName.Value.GetValueOrDefault(tgs_name);

    public static void GetTGSStartRC(string tgs_name, out int row, out int col)
    {
        var info = GetTGSInfo(tgs_name);
        (row, col) = info == null ? (0, 0) : (info.start_row, info.start_col);
    }

    /// <param name="offset">The offset along x and z, in world units.</param>
    /// <param name="extra_rc">The number of rows and columns by which the grid exceeds the visible area.</param>
    public static void SetTGSOffset(string tgs_name, Vector2 offset, int extra_rc)
    {
        if (GetTGSInfo(tgs_name) is not { } info)
            return;

        (info.offset, info.extra_rc) = (offset, extra_rc);
        info.UpdateBounds();
    }

    /// <param name="tile_size">Each cell of the map is split into square tiles with this side length, in world units.</param>
    public static void SetTGSTileSize(string tgs_name, int tile_size)
    {
        if (GetTGSInfo(tgs_name) is not { } info)
            return;

        (info.one_tile_size, info.size_dirty) = (tile_size, true);
        info.UpdateBounds();
    }

    /// <summary>Moves all grids to the visible cells of the map.</summary>
    public static void RefrashTGSPos(int start_row, int start_col, int end_row, int end_col)
    {
        foreach (var info in s_gridsByName.Value.Values)
            info.UpdateBounds(start_row, start_col, end_row, end_col);
    }

    /// <summary>Colors cells of the map. If the color is transparent, only their outlines remain visible.</summary>
    public static void SetTGSCellColor(string tgs_name, GridRCInfo[] rc_info_list, Color cell_color)
    {
        if (GetTGSInfo(tgs_name) is not { } info)
            return;

        foreach (var cell in rc_info_list)
            info.SetColor(cell, cell_color);
    }

    public static void SetTGSCellColor(string tgs_name, int[] rc_index_list, Color cell_color) =>
        SetTGSCellColor(tgs_name, Array.ConvertAll(rc_index_list, static index => new GridRCInfo(index)), cell_color);

    /// <summary>Sets the callbacks for the pointer's movement and for the right button.</summary>
    public static void BindTGSEnterFunc(
        string tgs_name, TgsCellEvent? enter_call, TgsCellEvent? mousedown_call, TgsCellEvent? mouseup_call)
    {
        if (GetTGSInfo(tgs_name) is { } info)
            (info.enter_call, info.mousedown_call, info.mouseup_call) = (enter_call, mousedown_call, mouseup_call);
    }

    /// <summary>Sets the callback for clicks with any button.</summary>
    public static void BindTGSClickFunc(string tgs_name, TgsCellEvent? click_call)
    {
        if (GetTGSInfo(tgs_name) is { } info)
            info.click_call = click_call;
    }

    private static void CreateRoot()
    {
        if (s_gridRoot != null)
            return;

        s_gridRoot = new SceneObject("TGS_ROOT");
        s_gridRoot.KeepAcrossScenes();
        s_gridRoot.Transform.LocalPosition = new Vector3(0, 0.3f, 0);
        s_gridRoot.Transform.LocalEulerAngles = new Vector3(90, 0, 0);
    }

    private static void OnLoaded(string tgs_name, TGS_INFO info, EngineObject? loaded, Action? callback)
    {
        CellGrid? grid = null;
        if (loaded is SceneObject node)
        {
            node.Name = tgs_name;
            var transform = node.Transform;
            transform.SetParent(s_gridRoot!.Transform, keepWorldPosition: false);
            (transform.LocalPosition, transform.LocalRotation, transform.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
            grid = node.GetComponent<CellGrid>();
        }

        if (grid == null)
        {
            GameLogger.Error("The object of {0} has no {1}", tgs_file_name, nameof(CellGrid));
            return;
        }

        info.tgs = grid;
        grid.Camera = CameraUtils.GetCurCamera();
        AddListeners(grid);
        info.RefrashDirtyInfo();
        callback?.Invoke();
    }

    private static void DestroyGrids()
    {
        ClearAllTGS();
        if (s_gridRoot != null)
            s_gridRoot.DestroyNow();
        s_gridRoot = null;
    }

    private static void AddListeners(CellGrid grid)
    {
        grid.CellEntered += OnMouseEnter;
        grid.CellPressed += OnMouseDown;
        grid.CellReleased += OnMouseUp;
        grid.CellClicked += OnMouseClick;
    }

    private static void OnMouseEnter(string tgs_name, int cellIndex)
    {
        if (GetTGSInfo(tgs_name) is { need_enter: true } info)
            InvokeCallback(info, info.enter_call, cellIndex);
    }

    private static void OnMouseDown(string tgs_name, int cellIndex, int buttonIndex)
    {
        if (buttonIndex == RightMouseButton && GetTGSInfo(tgs_name) is { need_enter: true } info)
            InvokeCallback(info, info.mousedown_call, cellIndex);
    }

    private static void OnMouseUp(string tgs_name, int cellIndex, int buttonIndex)
    {
        if (buttonIndex == RightMouseButton && GetTGSInfo(tgs_name) is { need_enter: true } info)
            InvokeCallback(info, info.mouseup_call, cellIndex);
    }

    private static void OnMouseClick(string tgs_name, int cellIndex, int buttonIndex)
    {
        if (GetTGSInfo(tgs_name) is { need_click: true } info)
            InvokeCallback(info, info.click_call, cellIndex);
    }

    private static void InvokeCallback(TGS_INFO info, TgsCellEvent? callback, int cellIndex)
    {
        var cell = info.tgs!.GetCell(cellIndex);
        callback?.Invoke(info.start_row + cell.row, info.start_col + cell.col);
    }
}

/// <summary>Called with the cell of the map where a pointer event happened.</summary>
public delegate void TgsCellEvent(int row, int col);
