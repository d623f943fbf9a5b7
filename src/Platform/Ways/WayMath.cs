namespace Platform;

/// <summary>What searches for ways ask of places. Turns count as seen from above.</summary>
internal static class WayMath
{
    /// <summary>Positive when c lies left of the line from a to b; twice the area between the three.</summary>
    public static float Turn(Vector3 a, Vector3 b, Vector3 c) => (b.X - a.X) * (c.Z - a.Z) - (c.X - a.X) * (b.Z - a.Z);

    /// <summary>The place in a triangle that lies nearest to a point.</summary>
    public static Vector3 Nearest(Vector3 point, Vector3 a, Vector3 b, Vector3 c)
    {
        var (ab, ac) = (b - a, c - a);
        var normal = Vector3.Cross(ab, ac);
        var square = normal.LengthSquared();
        if (square > 0)
        {
            // The point's shadow on the plane, in parts of the two sides.
            var from = point - a;
            var u = Vector3.Dot(Vector3.Cross(from, ac), normal) / square;
            var v = Vector3.Dot(Vector3.Cross(ab, from), normal) / square;
            if (u >= 0 && v >= 0 && u + v <= 1)
                return point - normal * (Vector3.Dot(from, normal) / square);
        }

        var (one, two, three) = (Nearest(point, a, b), Nearest(point, b, c), Nearest(point, c, a));
        if (Vector3.DistanceSquared(point, two) < Vector3.DistanceSquared(point, one))
            one = two;
        return Vector3.DistanceSquared(point, three) < Vector3.DistanceSquared(point, one) ? three : one;
    }

    /// <summary>Where the shortest way between two places touches the gap from a to b.</summary>
    public static Vector3 Cross(Vector3 from, Vector3 to, Vector3 a, Vector3 b)
    {
        var along = new Vector2(b.X - a.X, b.Z - a.Z);
        var square = along.LengthSquared();
        var start = ((from.X - a.X) * along.X + (from.Z - a.Z) * along.Y) / square;
        var end = ((to.X - a.X) * along.X + (to.Z - a.Z) * along.Y) / square;
        var (near, far) = (MathF.Abs(Turn(a, b, from)), MathF.Abs(Turn(a, b, to)));
        var part = near + far > 0 ? start + (end - start) * near / (near + far) : start;
        return Vector3.Lerp(a, b, Math.Clamp(part, 0, 1));
    }

    private static Vector3 Nearest(Vector3 point, Vector3 a, Vector3 b)
    {
        var along = b - a;
        var square = along.LengthSquared();
        return square > 0 ? a + along * Math.Clamp(Vector3.Dot(point - a, along) / square, 0, 1) : a;
    }
}
