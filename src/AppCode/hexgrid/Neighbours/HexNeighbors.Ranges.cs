namespace GameEngine.SceneNS;

// Areas of cells, which are returned in a fixed order.
public static partial class HexNeighbors
{
    /// <summary>
    /// Width of the largest map. The limit prevents huge allocations if a caller passes a wrong value, such as an RC index.
    /// </summary>
    private const int MaxDistance = GridSceneDefine.RENDER_ID_TRANS;

    /// <summary>Returns the cells whose distance from the start is between the minimum and maximum.</summary>
    public static Vector3i[] GetRange(Vector3i start, int maxDistance, int minDistance = 0) =>
        [.. Offsets(maxDistance, minDistance).Select(offset => start + offset)];

    public static Vector2i[] GetRangeRC(int row, int col, int maxDistance, int minDistance)
    {
        var start = HexCoordinates.RCToHex(row, col);
        return [.. Offsets(maxDistance, minDistance).Select(offset => HexCoordinates.HexToRC(start + offset))];
    }

    /// <summary>
    /// Like <see cref="GetRangeRC"/>, but without the cells ahead of the start. Only the first non-zero axis of the direction counts.
    /// </summary>
    public static Vector2i[] GetDirectionRangeRC(int row, int col, int maxDistance, int minDistance, Vector3i forward_dir)
    {
        var start = HexCoordinates.RCToHex(row, col);
        return [.. Offsets(maxDistance, minDistance).Where(IsNotAhead).Select(offset => HexCoordinates.HexToRC(start + offset))];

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
        foreach (var offset in Offsets(radiusA, 0))
        {
            var distanceB = HexCoordinates.HexDistance(centerB, centerA + offset);
            var isOnRim = distanceB == radiusB || Length(offset) == radiusA;
            if (distanceB <= radiusB && (isOnRim || !onlyBorder))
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

    /// <summary>Returns the offsets from a center to the cells of a range, ordered by x, then y.</summary>
    private static IEnumerable<Vector3i> Offsets(int maxDistance, int minDistance)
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
}
