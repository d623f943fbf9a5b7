namespace GameEngine.SceneNS;

// The window of blocks around the look point whose content is there. A block is 10 by 10 cells.
public sealed partial class GridScene
{
    private const int CellsPerBlock = GridSceneDefine.obj_update_rc;

    /// <summary>World units a side of a block.</summary>
    private const float BlockSize = GridSceneDefine.GRID_SIZE * CellsPerBlock;

    /// <summary>Blocks a side of what is shown. All that stands on more of them would fill the memory.</summary>
    private const int MostBlocks = 50;

    /// <summary>How many times as wide as high a view may be for each block that a tilted camera sees beside it.</summary>
    private const float WidthOfBlock = 2.5f;

    private int _blockRows;
    private int _blockCols;

    /// <summary>The blocks that were shown last.</summary>
    private BlockRange _window = BlockRange.None;
    private ViewRefrashFunc? _onViewChanged;

    /// <summary>Whether there is a map to look at, complete with its terrain.</summary>
    private bool IsShown => is_open && _isTerrainCurrent;

    /// <summary>Whether the scripts also know that the map can be seen. What they do to the view then comes before any zoom.</summary>
    internal bool IsReady => IsShown && _onOpened == null;

    public void RegistViewRefrashFunc(ViewRefrashFunc? func)
    {
        _onViewChanged = func;
        CalcViewPort(forceUpdate: true);
    }

    /// <summary>The window for the present look point with one more row of blocks; nothing is refreshed.</summary>
    public void GetViewPort(out int start_r, out int start_c, out int end_r, out int end_c)
    {
        UpdateViewSize();
        (start_r, start_c, end_r, end_c) = FindWindow(HoldInMap(), moreRows: 1).ToCells();
    }

    /// <summary>Shows anew what stands in the window, for the editor.</summary>
    public void EditorRefrashObj()
    {
        if (_terrain == null || _window.IsNone)
            return;

        _terrain.EditorRefrashObj();
        var (row, col, _, _) = _window.ToCells();
        _onViewChanged?.Invoke(row, col, _window.EndRow * CellsPerBlock, _window.EndCol * CellsPerBlock);
    }

    /// <summary>Places the editor's grids on the window.</summary>
    [LuaVisible(false)]
    public void RefrashTGSPos()
    {
        if (_window.IsNone)
            return;

        var (startRow, startCol, endRow, endCol) = _window.ToCells();
        GridShowHelper.RefrashTGSPos(startRow, startCol, endRow, endCol);
    }

    private void ForgetWindow() => _window = BlockRange.None;

    private void CalcViewPort(bool forceUpdate)
    {
        if (GridSceneScale.instance.IsInScale())
        {
            HoldAroundCity();
            return;
        }

        UpdateViewSize();
        _lookPoint = _wantedLookPoint;
        if (!TryHoldInBlocks())
            _lookPoint = HoldInMap();
        if (_terrain == null || !_isTerrainCurrent)
            return;

        var window = FindWindow(_lookPoint, moreRows: 0);
        window = window with
        {
            EndRow = Math.Min(window.EndRow, window.StartRow + MostBlocks),
            EndCol = Math.Min(window.EndCol, window.StartCol + MostBlocks),
        };
        if (window != _window)
            ShowWindow(_terrain, window);
        else if (forceUpdate)
            TellWindow(window);
    }

    /// <summary>During the zoom into a city the look point stays near it, and the window as it is.</summary>
    private void HoldAroundCity()
    {
        var zoom = GridSceneScale.instance;
        var center = zoom.GetCenterWorldPos();
        var offset = _wantedLookPoint - center;
        _lookPoint = offset.Length() > zoom.BATTLE_AREA_SIZE
            ? center + offset.ToDirection() * zoom.BATTLE_AREA_SIZE
            : _wantedLookPoint;
    }

    private BlockRange FindWindow(Vector3 lookPoint, int moreRows)
    {
        var (x, z) = (lookPoint.X, lookPoint.Z);
        var startRow = Math.Max(0, Numbers.Truncate(z / BlockSize));
        var endRow = Math.Min(_blockRows - 1, Numbers.Truncate((z + _visibleHeight / 4) / BlockSize));
        var startCol = Math.Max(0, Numbers.Truncate(x / BlockSize));
        var endCol = Math.Min(_blockCols - 1, Numbers.Truncate(MathF.Ceiling((x + _visibleWidth / 2) / BlockSize)));
        var sides = Numbers.Truncate(MathF.Ceiling(_visibleWidth / _visibleHeight / WidthOfBlock));
        return new BlockRange(
            Math.Max(0, startRow - 1), Math.Max(0, startCol - sides),
            Math.Min(_blockRows - 1, endRow + 1 + moreRows), Math.Min(_blockCols - 1, endCol + sides));
    }

    private void ShowWindow(GridTerrain terrain, BlockRange window)
    {
        // Callbacks may move the view again, which then tells everybody of the newer window.
        _window = window;
        var (startRow, startCol, endRow, endCol) = window.ToCells();
        terrain.UpdateRender(startRow, startCol, endRow, endCol);
        if (_window != window)
            return;

        var lines = MarchPathLineHelper.instance;
        lines.UpdateRenderView(startRow, startCol, endRow, endCol);
        lines.DrawBoarders();
        LuaScriptMgr.Tell("GridSceneLegionMgr.UpdateRenderView", startRow, startCol, endRow, endCol);
        if (_window != window)
            return;

        lines.ReDrawAllSolidLine();
        lines.ReDrawDottedLine(startRow, startCol, endRow, endCol);
        if (EDITOR_USE)
            RefrashTGSPos();
        _onViewChanged?.Invoke(startRow, startCol, endRow, endCol);
    }

    private void TellWindow(BlockRange window)
    {
        var (startRow, startCol, endRow, endCol) = window.ToCells();
        MarchPathLineHelper.instance.UpdateRenderView(startRow, startCol, endRow, endCol);
        MarchPathLineHelper.instance.ReDrawAllSolidLine();
        _onViewChanged?.Invoke(startRow, startCol, endRow, endCol);
    }
}
