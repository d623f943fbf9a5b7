namespace Platform;

/// <summary>Geometry for pathfinding. Orientations are as seen from above.</summary>
internal static class NavMath
{
    /// <summary>Minimum distance of a convex hull's vertex from the line between its neighbors.</summary>
    private const float HullTolerance = 1e-3f;

    /// <summary>Returns twice the triangle's signed area. Positive if c is left of the line from a to b.</summary>
    public static float GetOrientation(Vector3 a, Vector3 b, Vector3 c) => (b.X - a.X) * (c.Z - a.Z) - (c.X - a.X) * (b.Z - a.Z);

    /// <summary>Returns the convex hull of the points, clockwise. Sorts the given array.</summary>
    public static Vector3[] GetConvexHull(Vector3[] points)
    {
        // Andrew's monotone chain: first along the far side from left to right, then back along the near side.
        Array.Sort(points, static (a, b) => (a.X, a.Z).CompareTo((b.X, b.Z)));
        var hull = new List<Vector3>();
        for (var chain = 0; chain < 2; chain++)
        {
            var first = hull.Count;
            foreach (var point in points)
            {
                while (hull.Count >= first + 2 && GetOrientation(hull[^2], hull[^1], point) >= 0)
                    hull.RemoveAt(hull.Count - 1);
                hull.Add(point);
            }

            // The last point starts the other chain.
            hull.RemoveAt(hull.Count - 1);
            Array.Reverse(points);
        }

        // Sides between almost equal points would have a random direction.
        for (var i = hull.Count - 1; i >= 0; i--)
        {
            var (previous, next) = (hull[(i + hull.Count - 1) % hull.Count], hull[(i + 1) % hull.Count]);
            if (-GetOrientation(previous, hull[i], next) <= HullTolerance * new Vector2(next.X - previous.X, next.Z - previous.Z).Length())
                hull.RemoveAt(i);
        }

        return [.. hull];
    }

    /// <summary>Returns the triangle's point that is nearest to the given point.</summary>
    public static Vector3 GetNearestPoint(Vector3 point, Vector3 a, Vector3 b, Vector3 c)
    {
        var (ab, ac) = (b - a, c - a);
        var normal = Vector3.Cross(ab, ac);
        var lengthSquared = normal.LengthSquared();
        if (lengthSquared > 0)
        {
            // Barycentric coordinates of the point's projection onto the triangle's plane.
            var from = point - a;
            var u = Vector3.Dot(Vector3.Cross(from, ac), normal) / lengthSquared;
            var v = Vector3.Dot(Vector3.Cross(ab, from), normal) / lengthSquared;
            if (u >= 0 && v >= 0 && u + v <= 1)
                return point - normal * (Vector3.Dot(from, normal) / lengthSquared);
        }

        var (nearest, second, third) = (GetNearestPoint(point, a, b), GetNearestPoint(point, b, c), GetNearestPoint(point, c, a));
        if (Vector3.DistanceSquared(point, second) < Vector3.DistanceSquared(point, nearest))
            nearest = second;
        return Vector3.DistanceSquared(point, third) < Vector3.DistanceSquared(point, nearest) ? third : nearest;
    }

    /// <summary>Returns where the shortest path between two points crosses the portal from a to b.</summary>
    public static Vector3 GetPortalCrossing(Vector3 from, Vector3 to, Vector3 a, Vector3 b)
    {
        var along = new Vector2(b.X - a.X, b.Z - a.Z);
        var lengthSquared = along.LengthSquared();
        var start = ((from.X - a.X) * along.X + (from.Z - a.Z) * along.Y) / lengthSquared;
        var end = ((to.X - a.X) * along.X + (to.Z - a.Z) * along.Y) / lengthSquared;
        var (fromDistance, toDistance) = (MathF.Abs(GetOrientation(a, b, from)), MathF.Abs(GetOrientation(a, b, to)));
        var fraction = fromDistance + toDistance > 0 ? start + (end - start) * fromDistance / (fromDistance + toDistance) : start;
        return Vector3.Lerp(a, b, Math.Clamp(fraction, 0, 1));
    }

    private static Vector3 GetNearestPoint(Vector3 point, Vector3 a, Vector3 b)
    {
        var along = b - a;
        var lengthSquared = along.LengthSquared();
        return lengthSquared > 0 ? a + along * Math.Clamp(Vector3.Dot(point - a, along) / lengthSquared, 0, 1) : a;
    }
}
