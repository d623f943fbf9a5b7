namespace Platform;

/// <summary>Cuts holes out of convex polygons. The result consists of convex polygons, too.</summary>
internal static class PolygonClipper
{
    /// <summary>Vertices within this distance of a cut count as being on it.</summary>
    private const float DistanceTolerance = 1e-4f;

    /// <summary>Pieces are ignored if twice their area is less than this.</summary>
    private const float MinDoubleArea = 1e-5f;

    /// <param name="lineCount">Number of line IDs in use. Each cut adds one.</param>
    public static List<NavEdge[]> CutHole(List<NavEdge[]> polygons, NavHole hole, ref int lineCount)
    {
        // Obstacles without an area, such as those with a scale of 0, block nothing.
        if (hole.Vertices.Length < 3)
            return polygons;

        var result = new List<NavEdge[]>();
        foreach (var polygon in polygons)
            CutHole(polygon, hole, ref lineCount, result);
        return result;
    }

    private static void CutHole(NavEdge[] polygon, NavHole hole, ref int lineCount, List<NavEdge[]> result)
    {
        var (first, inside) = (result.Count, polygon);
        for (var side = 0; side < hole.Vertices.Length; side++)
        {
            var line = lineCount++;
            var outside = Clip(inside, hole, side, 1, line);
            inside = Clip(inside, hole, side, -1, line);
            if (IsTooSmall(inside))
            {
                // The polygon lies outside the hole, so undo the cuts.
                result.RemoveRange(first, result.Count - first);
                result.Add(polygon);
                return;
            }

            if (!IsTooSmall(outside))
                result.Add(outside);
        }
    }

    /// <summary>Returns the part of a polygon on one side of a cut.</summary>
    /// <param name="sign">1 for the part outside the hole, -1 for the part inside.</param>
    private static NavEdge[] Clip(NavEdge[] polygon, NavHole hole, int sideIndex, int sign, int lineId)
    {
        var clipped = new List<NavEdge>(polygon.Length + 1);
        for (var i = 0; i < polygon.Length; i++)
        {
            var (edge, next) = (polygon[i], polygon[(i + 1) % polygon.Length]);
            var (distance, nextDistance) = (Distance(edge), Distance(next));
            if (distance > 0 || distance == 0 && nextDistance >= 0)
                clipped.Add(edge);
            else if (distance == 0)
                clipped.Add(edge with { LineId = lineId });

            if (distance * nextDistance < 0)
            {
                var crossing = Vector3.Lerp(edge.Start, next.Start, distance / (distance - nextDistance));
                clipped.Add(new NavEdge(crossing, distance > 0 ? lineId : edge.LineId));
            }
        }

        return [.. clipped];

        float Distance(NavEdge edge)
        {
            var distance = hole.GetSignedDistance(sideIndex, edge.Start) * sign;
            return MathF.Abs(distance) < DistanceTolerance ? 0 : distance;
        }
    }

    private static bool IsTooSmall(NavEdge[] polygon)
    {
        var area = 0f;
        for (var i = 2; i < polygon.Length; i++)
            area += NavMath.GetOrientation(polygon[0].Start, polygon[i].Start, polygon[i - 1].Start);
        return area < MinDoubleArea;
    }
}
