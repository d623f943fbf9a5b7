using Plugins.Utils;

namespace GameEngine.SceneNS;

// The window of blocks around the look point, and the camera's distance and tilt. Only the content of the window is loaded. A block has
// 10 × 10 cells. Scripts aim the camera slightly beside the look point, because the window extends mostly to the right of it.
public sealed partial class GridScene
{
    private const int CellsPerBlockSide = GridSceneDefine.obj_update_rc;

    /// <summary>The width and height of a block, in world units.</summary>
    private const float BlockSize = GridSceneDefine.GRID_SIZE * CellsPerBlockSide;

    /// <summary>
    /// The window's last row and column are at most this many blocks away from the first ones. Limits the memory that the objects need.
    /// </summary>
    private const int MaxBlocksPerAxis = 50;

    /// <summary>
    /// The tilted camera sees additional columns of blocks on each side. Their number is the view's aspect ratio divided by this, rounded
    /// up.
    /// </summary>
    private const float WideAspectRatio = 2.5f;

    // The map's width and height, in cells.
    public float scene_grid_w;
    public float scene_grid_h;

    /// <summary>
    /// How much ground is visible from top to bottom at scale 1, in world units. A new value takes effect when <see cref="view_scale"/> is set. Larger
    /// values move the camera farther away, so the fog in <see cref="Environment"/> must then start farther away, too.
    /// </summary>
    public float view_height = 72;

    /// <summary>The camera's field of view, in degrees. Smaller values move the camera farther away.</summary>
    public float view_fov = 28.5f;

    // The camera's tilt, in degrees.
    public float min_angle = 30;        // at max_scale
    public float max_angle = 90;        // at min_scale
    public float view_angle = 70;       // at scale 1

    // The limits of view_scale.
    public float min_scale = 0.69f;
    public float max_scale = 1.3f;

    private ViewRefrashFunc? _onViewChanged;

    private BlockRange _visibleBlocks = BlockRange.None;

    // The map's height and width, in blocks.
    private int _blockRowCount;
    private int _blockColumnCount;

    private bool _needsViewSizeUpdate = true;

    // The width and height of the visible ground, in world units.
    private float _visibleWidth;
    private float _visibleHeight;

    private float _viewScale = 1;

    /// <summary>The zoom factor. The default is 1; larger values bring the camera closer to the ground.</summary>
    public float view_scale
    {
        get => _viewScale;
        set
        {
            _viewScale = value;
            _needsViewSizeUpdate = true;
            CalcFog();
            if (IsShown)
                CalcViewPort(forceUpdate: false);
        }
    }

    /// <summary>Whether a map is open and its terrain exists.</summary>
    private bool IsShown => is_open && _isTerrainCurrent;

    /// <summary>
    /// Whether the scripts were notified that the map is visible. Zooms wait until then so that the scripts can set the view first.
    /// </summary>
    internal bool IsReady => IsShown && _onOpened == null;

    public void RegistViewRefrashFunc(ViewRefrashFunc? func)
    {
        _onViewChanged = func;
        CalcViewPort(forceUpdate: true);
    }

    /// <summary>
    /// Gets the cells that would be visible from the requested look point, plus one row of blocks. Doesn't change the view.
    /// </summary>
    public void GetViewPort(out int start_r, out int start_c, out int end_r, out int end_c)
    {
        UpdateViewSize();
        (start_r, start_c, end_r, end_c) = FindWindow(ClampToMap(), extraRows: 1).ToCells();
    }

    /// <summary>Rebuilds the visible objects after changes in the map editor.</summary>
    public void EditorRefrashObj()
    {
        if (_terrain == null || _visibleBlocks.IsNone)
            return;

        _terrain.EditorRefrashObj();
        var (row, col, _, _) = _visibleBlocks.ToCells();
        _onViewChanged?.Invoke(row, col, _visibleBlocks.LastRow * CellsPerBlockSide, _visibleBlocks.LastCol * CellsPerBlockSide);
    }

    /// <summary>Moves the map editor's grids to the visible cells.</summary>
    [LuaVisible(false)]
    public void RefrashTGSPos()
    {
        if (_visibleBlocks.IsNone)
            return;

        var (startRow, startCol, endRow, endCol) = _visibleBlocks.ToCells();
        GridShowHelper.RefrashTGSPos(startRow, startCol, endRow, endCol);
    }

    /// <summary>The distance from the camera to the point it aims at.</summary>
    public float CalcCameraDist()
    {
        UpdateViewSize();
        return _visibleHeight / 2 / MathF.Tan(view_fov * MathF.PI / 360);
    }

    /// <summary>The camera's tilt; 90 is straight down.</summary>
    public float CalcCameraAngle() => _viewScale <= 1 && min_scale < 1
        ? view_angle + (max_angle - view_angle) * (1 - (_viewScale - min_scale) / (1 - min_scale))
        : max_scale == 1 ? view_angle
        : min_angle + (view_angle - min_angle) * ((max_scale - _viewScale) / (max_scale - 1));

    private void ResetVisibleBlocks() => _visibleBlocks = BlockRange.None;

    private void CalcViewPort(bool forceUpdate)
    {
        if (GridSceneScale.instance.IsInScale())
        {
            ClampToCity();
            return;
        }

        UpdateViewSize();
        _lookPoint = _requestedLookPoint;
        if (!TryClampToBlocks())
            _lookPoint = ClampToMap();
        if (_terrain == null || !_isTerrainCurrent)
            return;

        var window = FindWindow(_lookPoint, extraRows: 0);
        window = window with
        {
            LastRow = Math.Min(window.LastRow, window.FirstRow + MaxBlocksPerAxis),
            LastCol = Math.Min(window.LastCol, window.FirstCol + MaxBlocksPerAxis),
        };
        if (window != _visibleBlocks)
            ShowBlocks(_terrain, window);
        else if (forceUpdate)
            NotifyViewChanged(window);
    }

    /// <summary>Keeps the look point near the city while the view is zoomed in. The visible blocks don't change.</summary>
    private void ClampToCity()
    {
        var zoom = GridSceneScale.instance;
        var center = zoom.GetCenterWorldPos();
        var offset = _requestedLookPoint - center;
        _lookPoint = offset.Length() > zoom.BATTLE_AREA_SIZE
            ? center + offset.ToDirection() * zoom.BATTLE_AREA_SIZE
            : _requestedLookPoint;
    }

    private BlockRange FindWindow(Vector3 lookPoint, int extraRows)
    {
        var (x, z) = (lookPoint.X, lookPoint.Z);
        var firstRow = Math.Max(0, DeterministicMath.Truncate(z / BlockSize));
        var lastRow = Math.Min(_blockRowCount - 1, DeterministicMath.Truncate((z + _visibleHeight / 4) / BlockSize));
        var firstCol = Math.Max(0, DeterministicMath.Truncate(x / BlockSize));
        var lastCol = Math.Min(_blockColumnCount - 1, DeterministicMath.Truncate(MathF.Ceiling((x + _visibleWidth / 2) / BlockSize)));
        var extraCols = DeterministicMath.Truncate(MathF.Ceiling(_visibleWidth / _visibleHeight / WideAspectRatio));
        return new BlockRange(
            Math.Max(0, firstRow - 1), Math.Max(0, firstCol - extraCols),
            Math.Min(_blockRowCount - 1, lastRow + 1 + extraRows), Math.Min(_blockColumnCount - 1, lastCol + extraCols));
    }

    private void ShowBlocks(GridTerrain terrain, BlockRange blocks)
    {
        // A callback may move the view again. The nested call then shows the new window, so this call stops.
        _visibleBlocks = blocks;
        var (startRow, startCol, endRow, endCol) = blocks.ToCells();
        terrain.UpdateRender(startRow, startCol, endRow, endCol);
        if (_visibleBlocks != blocks)
            return;

        var lines = MarchPathLineHelper.instance;
        lines.UpdateRenderView(startRow, startCol, endRow, endCol);
        lines.DrawBoarders();
        LuaScriptMgr.CallFunctionSafely("GridSceneLegionMgr.UpdateRenderView", startRow, startCol, endRow, endCol);
        if (_visibleBlocks != blocks)
            return;

        lines.ReDrawAllSolidLine();
        lines.ReDrawDottedLine(startRow, startCol, endRow, endCol);
        if (EDITOR_USE)
            RefrashTGSPos();
        _onViewChanged?.Invoke(startRow, startCol, endRow, endCol);
    }

    private void NotifyViewChanged(BlockRange blocks)
    {
        var (startRow, startCol, endRow, endCol) = blocks.ToCells();
        MarchPathLineHelper.instance.UpdateRenderView(startRow, startCol, endRow, endCol);
        MarchPathLineHelper.instance.ReDrawAllSolidLine();
        _onViewChanged?.Invoke(startRow, startCol, endRow, endCol);
    }

    /// <summary>Applies the map's camera settings and size.</summary>
    private void InitCameraData(GridSceneData map)
    {
        // The camera settings are 0 if the map's render data is missing.
        var camera = map.camera_data;
        if (camera.view_height > 0)
        {
            (view_height, view_fov) = (camera.view_height, camera.view_fov);
            (min_angle, max_angle, view_angle) = (camera.min_angle, camera.max_angle, camera.view_angle);
            (min_scale, max_scale) = (camera.min_scale, camera.max_scale);
        }

        SetMargins(map);
        scene_grid_w = scene_grid_h = map.scene_size;
        _mapEndX = _mapEndZ = map.scene_size * GridSceneDefine.GRID_SIZE;
        _blockRowCount = (int)MathF.Ceiling(_mapEndZ / BlockSize);
        _blockColumnCount = (int)MathF.Ceiling(_mapEndX / BlockSize);
        GridSceneDefine.SCENE_WH_SIZE = map.scene_size;
    }

    /// <summary>Recalculates the size of the visible ground if the scale or the size of the game's window may have changed.</summary>
    private void UpdateViewSize()
    {
        if (!_needsViewSizeUpdate)
            return;

        _needsViewSizeUpdate = false;
        _visibleHeight = view_height / _viewScale;
        _visibleWidth = _visibleHeight * ScreenResizeHelper._width / ScreenResizeHelper._height;
    }
}
