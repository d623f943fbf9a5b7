namespace GameEngine.SceneNS;

// The point on the ground that the player looks at. It is clamped to the map's valid blocks, since players never see the others.
public sealed partial class GridScene
{
    /// <summary>Longer moves count as jumps. They may cross invalid blocks and are only clamped to the map's bounds.</summary>
    private const float MinJumpDistance = 100;

    /// <summary>The look point isn't clamped again after shorter moves.</summary>
    private const float MinMoveDistance = 0.01f;

    /// <summary>
    /// The view's width divided by this is the look point's minimum distance from the map's left and right edges. This is less than half
    /// the width, because the look point isn't at the center of the screen.
    /// </summary>
    private const float SideMarginDivisor = 2.828f;

    // Where the valid blocks extend to the edge of the whole map, the view's limits and the border clouds are this much farther out.
    internal const float LeftEdgeMargin = 60;
    internal const float RightEdgeMargin = 50;
    internal const float BottomEdgeMargin = 80;
    internal const float TopEdgeMargin = 20;

    /// <summary>Whether the view is clamped to the map's valid blocks instead of only to its bounds.</summary>
    public bool is_check_edge = true;

    // Minimum distances from the view to the edges of the valid blocks.
    public float fix_view_1 = 40;       // left
    public float fix_view_2 = 40;       // right
    public float fix_view_3 = 40;       // bottom
    public float fix_view_4 = 20;       // top

    private Vector3 _requestedLookPoint;

    /// <summary>The current look point: the requested one, clamped to the map.</summary>
    private Vector3 _lookPoint;

    /// <summary>The look point after the previous move. If the next one is far away from it, the move counts as a jump.</summary>
    private Vector3 _lastLookPoint;

    // The maximum coordinates of the map, in world units. The minimum is 0.
    private float _mapEndX;
    private float _mapEndZ;

    // Added to the map's bounds, to let the view leave the map or to keep it away from the edge.
    private float _startMarginX;
    private float _startMarginZ;
    private float _endMarginX;
    private float _endMarginZ;

    private static int BlocksPerSide => GridSceneDefine.SCENE_WH_SIZE / GridSceneDefine.obj_update_rc;

    public Vector3 GetPos() => _lookPoint;

    /// <summary>Moves the look point and returns its position after clamping.</summary>
    /// <param name="forceUpdate">
    /// Whether to redraw the march lines and call the view's callback even if the same blocks stay visible.
    /// </param>
    public Vector3 SetPos(Vector3 pos, bool forceUpdate)
    {
        _requestedLookPoint = _lookPoint = pos;
        _needsViewSizeUpdate = true;
        if (IsShown)
            CalcViewPort(forceUpdate);
        return _lastLookPoint = _lookPoint;
    }

    public Vector3 SetPosByRC(int row, int col, bool forceUpdate) => SetPos(HexCoordinates.RCToWorld(row, col), forceUpdate);

    /// <summary>Applies changed margins from the map's camera settings.</summary>
    [LuaVisible(false)]
    public void RefrashFixBound()
    {
        if (GridSceneDataMgr.instance.GetData() is not { } map)
            return;

        SetMargins(map);
        CalcViewPort(forceUpdate: false);
    }

    private void SetMargins(GridSceneData map)
    {
        var bound = map.camera_data.fix_bound * GridSceneDefine.GRID_SIZE;
        (_startMarginX, _startMarginZ, _endMarginX, _endMarginZ) = (bound.X, bound.Y, bound.Z, bound.W);
    }

    /// <summary>Clamps the requested look point to the map's bounds.</summary>
    private Vector3 ClampToMap() => new(
        ClampView(_requestedLookPoint.X, _visibleWidth / SideMarginDivisor, _startMarginX, _mapEndX + _endMarginX),
        _requestedLookPoint.Y,
        ClampView(_requestedLookPoint.Z, _visibleHeight / 2, _startMarginZ, _mapEndZ + _endMarginZ));

    /// <summary>Keeps the view between two limits. If it crosses both, only the lower limit applies.</summary>
    internal static float ClampView(float center, float halfSize, float min, float max) =>
        center - halfSize < min ? min + halfSize : center + halfSize > max ? max - halfSize : center;

    /// <summary>Clamps short moves to the valid blocks. Returns false if the map's bounds apply instead.</summary>
    private bool TryClampToBlocks()
    {
        // As long as no blocks are visible, the last look point still belongs to the previous map.
        if (!is_check_edge || _visibleBlocks.IsNone || GridSceneDataMgr.instance.GetData()?.VisibleAreaLimits is not (var rows, var cols))
            return false;

        var distance = Vector3.Distance(_lastLookPoint, _requestedLookPoint);
        if (distance > MinJumpDistance)
            return false;

        if (distance >= MinMoveDistance)
        {
            _lookPoint.X = ClampXToBlocks(rows, cols);
            _lookPoint.Z = ClampZToBlocks(rows, cols);
        }

        return true;
    }

    /// <param name="columnLimitsByRow">For each row of blocks, the columns between which blocks are valid.</param>
    private float ClampXToBlocks(Vector2i[] columnLimitsByRow, Vector2i[] rowLimitsByColumn)
    {
        var (from, to, half) = (_lastLookPoint.X, _requestedLookPoint.X, _visibleWidth / SideMarginDivisor);
        if (to > from)
        {
            var block = GetBlockAt(to + half + BlockSize, _requestedLookPoint.Z);
            var high = columnLimitsByRow[block.x].y;
            if (high > block.y)
                return to;

            var edge = GetBlockPosition(block.x, high).X - fix_view_2;
            if (high >= BlocksPerSide - 1 && IsBetween(block.x, rowLimitsByColumn[block.y]))
                edge += RightEdgeMargin;
            return to + half > edge ? Math.Max(edge - half, from) : to;
        }
        else
        {
            var block = GetBlockAt(to - half, _requestedLookPoint.Z);
            var low = columnLimitsByRow[block.x].x;
            if (low < block.y)
                return to;

            var edge = GetBlockPosition(block.x, low).X + fix_view_1;
            if (low <= 1 && IsBetween(block.x, rowLimitsByColumn[block.y]))
                edge -= LeftEdgeMargin;
            return to - half < edge ? Math.Min(edge + half, from) : to;
        }
    }

    private float ClampZToBlocks(Vector2i[] columnLimitsByRow, Vector2i[] rowLimitsByColumn)
    {
        var (from, to, half) = (_lastLookPoint.Z, _requestedLookPoint.Z, _visibleHeight / 2);
        if (to > from)
        {
            var block = GetBlockAt(_requestedLookPoint.X, to + half + BlockSize);
            var high = rowLimitsByColumn[block.y].y;
            if (high > block.x)
                return to;

            var edge = GetBlockPosition(high, block.y).Z - fix_view_4;
            if (high >= BlocksPerSide - 1 && IsBetween(block.y, columnLimitsByRow[block.x]))
                edge += TopEdgeMargin;
            return to + half > edge ? Math.Max(edge - half, from) : to;
        }
        else
        {
            var block = GetBlockAt(_requestedLookPoint.X, to - half);
            var low = rowLimitsByColumn[block.y].x;
            if (low < block.x)
                return to;

            var edge = GetBlockPosition(low, block.y).Z + fix_view_3;
            if (low <= 1 && IsBetween(block.y, columnLimitsByRow[block.x]))
                edge -= BottomEdgeMargin;
            return to - half < edge ? Math.Min(edge + half, from) : to;
        }
    }

    /// <summary>The row (x) and column (y) of the block at a position.</summary>
    private static Vector2i GetBlockAt(float x, float z)
    {
        var cell = HexCoordinates.WorldToRC(x, z);
        return GridSceneDefine.GetObjRC(cell.x, cell.y);
    }

    /// <summary>The position of a block's first cell.</summary>
    private static Vector3 GetBlockPosition(int row, int col) =>
        HexCoordinates.RCToWorld(row * GridSceneDefine.obj_update_rc, col * GridSceneDefine.obj_update_rc);

    private static bool IsBetween(int block, Vector2i limits) => limits.x < block && block < limits.y;
}
