namespace GameEngine.SceneNS;

// The point that the player looks at, held inside the map.
public sealed partial class GridScene
{
    /// <summary>A move that is longer than this is a jump, which may cross what is not part of the map.</summary>
    private const float LongestMove = 100;
    private const float ShortestMove = 0.01f;

    /// <summary>Half the view's width by this, when it is held at an edge: less than half, since the camera aims beside the look point.</summary>
    private const float SideDivisor = 2.828f;

    /// <summary>Whether the view is held where the map's valid blocks end, not just at its four sides.</summary>
    public bool is_check_edge = true;

    /// <summary>How far the view may not go towards the valid blocks' left, right, lower and upper end.</summary>
    public float fix_view_1 = 40;
    public float fix_view_2 = 40;
    public float fix_view_3 = 40;
    public float fix_view_4 = 20;

    /// <summary>The look point after the last move, the one asked for, and the one in use.</summary>
    private Vector3 _lastLookPoint;
    private Vector3 _wantedLookPoint;
    private Vector3 _lookPoint;

    /// <summary>The map begins at 0 and ends here.</summary>
    private float _mapEndX;
    private float _mapEndZ;

    /// <summary>Added to the map's sides.</summary>
    private float _marginStartX;
    private float _marginStartZ;
    private float _marginEndX;
    private float _marginEndZ;

    public Vector3 GetPos() => _lookPoint;

    /// <summary>Moves the look point and returns where it went.</summary>
    /// <param name="forceUpdate">Whether the march lines and the view's listener are told in any case.</param>
    public Vector3 SetPos(Vector3 pos, bool forceUpdate)
    {
        _wantedLookPoint = _lookPoint = pos;
        _needsViewUpdate = true;
        if (IsShown)
            CalcViewPort(forceUpdate);
        return _lastLookPoint = _lookPoint;
    }

    public Vector3 SetPosByRC(int row, int col, bool forceUpdate) => SetPos(HexCoordinates.RCToWorld(row, col), forceUpdate);

    /// <summary>Takes over changed margins of the map's camera record.</summary>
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
        (_marginStartX, _marginStartZ, _marginEndX, _marginEndZ) = (bound.X, bound.Y, bound.Z, bound.W);
    }

    /// <summary>Where the map's four sides let the view go.</summary>
    private Vector3 HoldInMap() => new(
        Hold(_wantedLookPoint.X, _visibleWidth / SideDivisor, _marginStartX, _mapEndX + _marginEndX),
        _wantedLookPoint.Y,
        Hold(_wantedLookPoint.Z, _visibleHeight / 2, _marginStartZ, _mapEndZ + _marginEndZ));

    private static float Hold(float value, float half, float low, float high) =>
        value - half < low ? low + half : value + half > high ? high - half : value;

    /// <summary>Holds a short move inside the valid blocks; false when the map's four sides are what counts.</summary>
    private bool TryHoldInBlocks()
    {
        // The way from another map's look point is no move.
        if (!is_check_edge || _window.IsNone || GridSceneDataMgr.instance.GetData()?.Limits is not (var rows, var cols))
            return false;

        var way = Vector3.Distance(_lastLookPoint, _wantedLookPoint);
        if (way > LongestMove)
            return false;

        if (way >= ShortestMove)
        {
            _lookPoint.X = HoldColumn(rows, cols);
            _lookPoint.Z = HoldRow(rows, cols);
        }

        return true;
    }

    /// <param name="rows">The blocks between which each row of blocks is valid.</param>
    private float HoldColumn(Vector2i[] rows, Vector2i[] cols)
    {
        var (from, to, half) = (_lastLookPoint.X, _wantedLookPoint.X, _visibleWidth / SideDivisor);
        if (to > from)
        {
            var block = BlockAt(to + half + BlockSize, _wantedLookPoint.Z);
            var high = rows[block.x].y;
            if (high > block.y)
                return to;

            var edge = WorldOf(block.x, high).X - fix_view_2;
            if (high >= BlockCount - 1 && IsBetween(block.x, cols[block.y]))
                edge += 50;
            return to + half > edge ? Math.Max(edge - half, from) : to;
        }
        else
        {
            var block = BlockAt(to - half, _wantedLookPoint.Z);
            var low = rows[block.x].x;
            if (low < block.y)
                return to;

            var edge = WorldOf(block.x, low).X + fix_view_1;
            if (low <= 1 && IsBetween(block.x, cols[block.y]))
                edge -= 60;
            return to - half < edge ? Math.Min(edge + half, from) : to;
        }
    }

    private float HoldRow(Vector2i[] rows, Vector2i[] cols)
    {
        var (from, to, half) = (_lastLookPoint.Z, _wantedLookPoint.Z, _visibleHeight / 2);
        if (to > from)
        {
            var block = BlockAt(_wantedLookPoint.X, to + half + BlockSize);
            var high = cols[block.y].y;
            if (high > block.x)
                return to;

            var edge = WorldOf(high, block.y).Z - fix_view_4;
            if (high >= BlockCount - 1 && IsBetween(block.y, rows[block.x]))
                edge += 20;
            return to + half > edge ? Math.Max(edge - half, from) : to;
        }
        else
        {
            var block = BlockAt(_wantedLookPoint.X, to - half);
            var low = cols[block.y].x;
            if (low < block.x)
                return to;

            var edge = WorldOf(low, block.y).Z + fix_view_3;
            if (low <= 1 && IsBetween(block.y, rows[block.x]))
                edge -= 80;
            return to - half < edge ? Math.Min(edge + half, from) : to;
        }
    }

    private static int BlockCount => GridSceneDefine.SCENE_WH_SIZE / GridSceneDefine.obj_update_rc;

    /// <summary>The row (x) and column (y) of the block under a point.</summary>
    private static Vector2i BlockAt(float x, float z)
    {
        var cell = HexCoordinates.WorldToRC(x, z);
        return GridSceneDefine.GetObjRC(cell.x, cell.y);
    }

    /// <summary>The first cell of a block.</summary>
    private static Vector3 WorldOf(int row, int col) =>
        HexCoordinates.RCToWorld(row * GridSceneDefine.obj_update_rc, col * GridSceneDefine.obj_update_rc);

    private static bool IsBetween(int block, Vector2i limits) => limits.x < block && block < limits.y;
}
