namespace GameEngine.SceneNS;

/// <summary>
/// Finds cells around a cell. Directions are indices from 0 to 5 into <see cref="neighbours"/>. Results
/// may be outside the map. Main thread only.
/// </summary>
[LuaVisible]
public static class HexNeighbors
{
    private const int DirectionCount = 6;

    /// <summary>
    /// Width of the largest map. The limit prevents huge allocations if a caller passes a wrong value, such as an RC index.
    /// </summary>
    private const int MaxDistance = GridSceneDefine.RENDER_ID_TRANS;

    /// <summary>Offsets to the six neighbors in cube coordinates, by direction.</summary>
    public static Vector3i[] neighbours =
        [new(1, -1, 0), new(0, -1, 1), new(-1, 0, 1), new(-1, 1, 0), new(0, 1, -1), new(1, 0, -1)];

    /// <summary>Offsets to the six neighbors, starting with direction 5.</summary>
    public static Vector3i[] neighbours2 =
        [new(1, 0, -1), new(1, -1, 0), new(0, -1, 1), new(-1, 0, 1), new(-1, 1, 0), new(0, 1, -1)];

    /// <summary>Offsets to the six cells at distance 2 that lie between two directions, followed by the six neighbors.</summary>
    public static Vector3i[] aco_neighbours =
    [
        new(1, -2, 1), new(2, -1, -1), new(-1, -1, 2), new(1, 1, -2), new(-2, 1, 1), new(-1, 2, -1),
        new(1, -1, 0), new(0, -1, 1), new(-1, 0, 1), new(-1, 1, 0), new(0, 1, -1), new(1, 0, -1),
    ];

    private static readonly Vector3i[] s_hexesAtDistance = new Vector3i[DirectionCount];
    private static readonly Vector2i[] s_cellsAtDistance = new Vector2i[DirectionCount];
    private static Vector2i[] s_cellsInView = [];

    public static Vector2i GetNeighbourRC(Vector2i rc, int dir)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(dir);
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual(dir, DirectionCount);
        return GetDirDistRC(rc.x, rc.y, neighbours[dir], 1);
    }

    /// <summary>Returns the direction from a cell to its neighbor; -1 if the cells aren't adjacent.</summary>
    public static int GetRCDir(int r1, int c1, int r2, int c2) => Array.IndexOf(neighbours, GetDirection(r1, c1, r2, c2));

    public static Vector3i GetDirection(Vector3i a, Vector3i b) => b - a;

    public static Vector3i GetDirection(int r1, int c1, int r2, int c2) =>
        HexCoordinates.RCToHex(r2, c2) - HexCoordinates.RCToHex(r1, c1);

    public static Vector3i GetDirection(int index1, int index2) =>
        HexCoordinates.IndexToHex(index2) - HexCoordinates.IndexToHex(index1);

    public static Vector3i GetDirDist(Vector3i start, Vector3i dir, int dist) => start + dir * dist;

    public static Vector2i GetDirDistRC(int row, int col, Vector3i dir, int dist) =>
        HexCoordinates.HexToRC(HexCoordinates.RCToHex(row, col) + dir * dist);

    /// <summary>Returns the six cells at the given distance, one in each direction. The array is reused by the next call.</summary>
    public static Vector3i[] GetDist(Vector3i start, int dist)
    {
        for (var i = 0; i < DirectionCount; i++)
            s_hexesAtDistance[i] = start + neighbours[i] * dist;
        return s_hexesAtDistance;
    }

    /// <summary>Returns the six cells at the given distance, one in each direction. The array is reused by the next call.</summary>
    public static Vector2i[] GetDistRC(int row, int col, int dist)
    {
        var cells = GetDist(HexCoordinates.RCToHex(row, col), dist);
        for (var i = 0; i < DirectionCount; i++)
            s_cellsAtDistance[i] = HexCoordinates.HexToRC(cells[i]);
        return s_cellsAtDistance;
    }

    /// <summary>Like <see cref="GetDistRC"/>, but returns a new array.</summary>
    public static Vector2i[] GetDistRCEditor(int row, int col, int dist, out Vector2i[] cells) =>
        cells = [.. GetDistRC(row, col, dist)];

    public static Vector3i[] GetACONeighbors(Vector3i hex)
    {
        var cells = new Vector3i[aco_neighbours.Length];
        for (var i = 0; i < cells.Length; i++)
            cells[i] = hex + aco_neighbours[i];
        return cells;
    }

    /// <summary>Whether an offset leads to one of the six cells at distance 2 that lie between two directions.</summary>
    public static bool CheckIsACONeighbors(Vector3i dir) => Array.IndexOf(aco_neighbours, dir, 0, DirectionCount) >= 0;

    public static bool IsInScene(Vector2i rc) =>
        rc.x >= 0 && rc.y >= 0 && rc.x < GridSceneDefine.SCENE_WH_SIZE && rc.y < GridSceneDefine.SCENE_WH_SIZE;

    /// <summary>Returns the cells whose distance from the start is between the minimum and maximum.</summary>
    public static Vector3i[] GetRange(Vector3i start, int maxDistance, int minDistance = 0) =>
        [.. GetRangeOffsets(maxDistance, minDistance).Select(offset => start + offset)];

    public static Vector2i[] GetRangeRC(int row, int col, int maxDistance, int minDistance)
    {
        var start = HexCoordinates.RCToHex(row, col);
        return [.. GetRangeOffsets(maxDistance, minDistance).Select(offset => HexCoordinates.HexToRC(start + offset))];
    }

    /// <summary>
    /// Like <see cref="GetRangeRC"/>, but without the cells ahead of the start. Only the first non-zero axis of the direction counts.
    /// </summary>
    public static Vector2i[] GetDirectionRangeRC(int row, int col, int maxDistance, int minDistance, Vector3i forward_dir)
    {
        var start = HexCoordinates.RCToHex(row, col);
        return [.. GetRangeOffsets(maxDistance, minDistance).Where(IsNotAhead).Select(offset => HexCoordinates.HexToRC(start + offset))];

        bool IsNotAhead(Vector3i offset) =>
            (forward_dir.x != 0 ? offset.x * forward_dir.x
                : forward_dir.y != 0 ? offset.y * forward_dir.y
                : offset.z * forward_dir.z) <= 0;
    }

    /// <summary>Returns the cells that are in both ranges.</summary>
    /// <param name="onlyBorder">Whether to return only cells on the edge of either range.</param>
    public static List<Vector3i> GetSharedRange(Vector3i centerA, int radiusA, Vector3i centerB, int radiusB, bool onlyBorder)
    {
        if (radiusA < 0 || radiusB < 0)
            return [];
        if (radiusB < radiusA)
            return GetSharedRange(centerB, radiusB, centerA, radiusA, onlyBorder);

        var cells = new List<Vector3i>();
        foreach (var offset in GetRangeOffsets(radiusA, 0))
        {
            var distanceB = HexCoordinates.HexDistance(centerB, centerA + offset);
            var isOnBorder = distanceB == radiusB || Length(offset) == radiusA;
            if (distanceB <= radiusB && (isOnBorder || !onlyBorder))
                cells.Add(centerA + offset);
        }

        return cells;
    }

    /// <summary>Returns the RC indices of all cells up to a distance, ring by ring from the center outward.</summary>
    public static int[] GetClockWiseRange(Vector3i start, int maxDistance)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(maxDistance, MaxDistance);
        if (maxDistance < 0)
            return [];

        List<Vector3i> cells = [start];
        List<int> indices = [HexCoordinates.HexToRCIndex(start)];
        HashSet<int> seen = [.. indices];
        var next = 0;
        for (var ring = 0; ring < maxDistance; ring++)
        {
            var steps = ring < 2 ? neighbours : neighbours2;
            for (var end = cells.Count; next < end; next++)
            {
                foreach (var step in steps)
                {
                    var cell = cells[next] + step;
                    var index = HexCoordinates.HexToRCIndex(cell);
                    if (!seen.Add(index))
                        continue;

                    cells.Add(cell);
                    indices.Add(index);
                }
            }
        }

        return [.. indices];
    }

    /// <summary>Whether a path changes its direction at the second of three cells.</summary>
    public static bool CheckIsTurnPoint(int lastRCIndex, int curRCIndex, int nextRCIndex) =>
        GetDirection(lastRCIndex, curRCIndex) != GetDirection(curRCIndex, nextRCIndex);

    /// <summary>Returns the cell on the inside of a turn, which is adjacent to all three cells. Returns zero if there is none.</summary>
    public static Vector3i GetTurnPointNeighbor(int lastRCIndex, int turnPointRCIndex, int nextRCIndex)
    {
        var last = HexCoordinates.IndexToHex(lastRCIndex);
        var next = HexCoordinates.IndexToHex(nextRCIndex);
        foreach (var cell in GetDist(HexCoordinates.IndexToHex(turnPointRCIndex), 1))
        {
            if (HexCoordinates.HexDistance(last, cell) == 1 && HexCoordinates.HexDistance(next, cell) == 1)
                return cell;
        }

        return Vector3i.zero;
    }

    /// <summary>
    /// Moves a cell along with its center to a new center, and rotates it around that in steps of 60 degrees, from direction 0 toward 1.
    /// </summary>
    public static Vector2i Rotation(
        int row, int col, int center_row, int center_col, int rotation, int new_center_row, int new_center_col)
    {
        var offset = GetDirection(center_row, center_col, row, col);
        for (var steps = (rotation % DirectionCount + DirectionCount) % DirectionCount; steps > 0; steps--)
            offset = new Vector3i(-offset.z, -offset.x, -offset.y);
        return GetDirDistRC(new_center_row, new_center_col, offset, 1);
    }

    public static int Rotation(int rc_index, int center_index, int rotation, int new_center_index)
    {
        GridSceneDefine.GetRC(rc_index, out var row, out var col);
        GridSceneDefine.GetRC(center_index, out var centerRow, out var centerCol);
        GridSceneDefine.GetRC(new_center_index, out var newRow, out var newCol);
        var cell = Rotation(row, col, centerRow, centerCol, rotation, newRow, newCol);
        return GridSceneDefine.GetDataIDByRC(cell.x, cell.y);
    }

    public static int Rotation(int rc_index, int center_index, int rotation) =>
        Rotation(rc_index, center_index, rotation, center_index);

    /// <summary>
    /// Returns the visible cells around a center, for a view of about <paramref name="get_w_cnt"/> by <paramref name="get_h_cnt"/> cells.
    /// The array is reused by the next call. Only its first <paramref name="array_cnt"/> elements are valid.
    /// </summary>
    public static Vector2i[] GetViewableCamera(int row, int col, int get_w_cnt, int get_h_cnt, out int array_cnt)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(get_w_cnt, MaxDistance);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(get_h_cnt, MaxDistance);
        var center = HexCoordinates.RCToHex(row, col);
        var left = get_w_cnt / 2;
        var below = get_h_cnt / 2;
        var above = get_h_cnt - below;
        var maxCells = Math.Max(get_w_cnt + 1, 0) * Math.Max(get_h_cnt + 1, 0);
        if (s_cellsInView.Length < maxCells)
            s_cellsInView = new Vector2i[maxCells];

        array_cnt = 0;
        for (var horizontal = -left; horizontal <= get_w_cnt - left; horizontal++)
        {
            for (var vertical = -below; vertical <= above; vertical++)
            {
                if (!IsInView(horizontal, vertical, left, above / 2, get_w_cnt / (get_h_cnt * 0.5f)))
                    continue;

                var x = horizontal + (int)MathF.Ceiling(vertical * 0.5f);
                s_cellsInView[array_cnt++] = HexCoordinates.HexToRC(center + new Vector3i(x, vertical - x, -vertical));
            }
        }

        return s_cellsInView;
    }

    /// <summary>Returns the offsets from a center to the cells of a range, ordered by x, then y.</summary>
    private static IEnumerable<Vector3i> GetRangeOffsets(int maxDistance, int minDistance)
    {
        if (maxDistance < minDistance)
            yield break;

        ArgumentOutOfRangeException.ThrowIfGreaterThan(maxDistance, MaxDistance);
        for (var x = -maxDistance; x <= maxDistance; x++)
        {
            for (var y = Math.Max(-maxDistance, -x - maxDistance); y <= Math.Min(maxDistance, maxDistance - x); y++)
            {
                var offset = new Vector3i(x, y, -x - y);
                if (Length(offset) >= minDistance)
                    yield return offset;
            }
        }
    }

    private static int Length(Vector3i offset) => HexCoordinates.HexDistance(Vector3i.zero, offset);

    /// <summary>The visible area is a trapezoid, so cells in the corners are excluded.</summary>
    private static bool IsInView(int horizontalOffset, int verticalOffset, int leftExtent, int upperHalf, float edgeSlope)
    {
        if (verticalOffset < 0)
            return (horizontalOffset + leftExtent) / (float)-verticalOffset > edgeSlope;
        if (horizontalOffset >= 1 && verticalOffset > upperHalf)
            return (leftExtent + 1 - horizontalOffset) / (verticalOffset / 2.5f) > edgeSlope;
        return true;
    }
}
