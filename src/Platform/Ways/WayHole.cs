namespace Platform;

/// <summary>A convex area that characters can't enter.</summary>
/// <param name="Corners">In the world, clockwise as seen from above.</param>
/// <param name="Box">The bounds, including the height.</param>
internal sealed record WayHole(Vector3[] Corners, Bounds Box)
{
    /// <summary>Returns the distance from one side. Positive outside the hole, negative inside.</summary>
    public float DistanceOutside(int side, Vector3 point)
    {
        var start = Corners[side];
        var along = Corners[(side + 1) % Corners.Length] - start;
        return ((point.Z - start.Z) * along.X - (point.X - start.X) * along.Z) / MathF.Sqrt(along.X * along.X + along.Z * along.Z);
    }
}
