using System.Globalization;
using GameEngine.SceneNS;

/// <summary>Calculates lines on the ground and their intersections.</summary>
public static class PointLineOperate
{
    /// <summary>The line through the centers of two cells.</summary>
    public static Line RCToLine(int r1, int c1, int r2, int c2) => Vector3RCToLine(HexCoordinates.RCToWorld(r1, c1), r2, c2);

    public static Line Vector3RCToLine(Vector3 pos, int r, int c) => Point2DToLine(ToPoint(pos), ToPoint(HexCoordinates.RCToWorld(r, c)));

    /// <summary>The order of the points doesn't affect the result.</summary>
    public static Line Point2DToLine(Point2D p1, Point2D p2)
    {
        var (a, b, c) = (p2.y - p1.y, p1.x - p2.x, p2.x * p1.y - p1.x * p2.y);
        return b < 0 || (b == 0 && a < 0) ? new Line(-a, -b, -c) : new Line(a, b, c);
    }

    /// <summary>Returns the origin if the lines are parallel.</summary>
    public static Point2D GetIntersectPoint(Line line1, Line line2)
    {
        var scale = line1.a * line2.b - line1.b * line2.a;
        return scale == 0
            ? default
            : new Point2D((line1.b * line2.c - line1.c * line2.b) / scale, (line1.c * line2.a - line1.a * line2.c) / scale);
    }

    internal static Point2D ToPoint(Vector3 position) => new(position.X, position.Z);
}

/// <summary>A point on the ground. Its y is the world's z.</summary>
public readonly record struct Point2D(double x, double y)
{
    /// <summary>Whether this is the origin, which means "no point".</summary>
    public bool IsNull() => x == 0 && y == 0;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x:N4}, {y:N4})");
}
