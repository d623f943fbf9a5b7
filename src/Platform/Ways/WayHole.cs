namespace Platform;

/// <summary>A convex part of the ground where nobody can walk.</summary>
/// <param name="Corners">In the world, clockwise seen from above.</param>
/// <param name="Box">What holds it, with its height.</param>
internal sealed record WayHole(Vector3[] Corners, Bounds Box)
{
    /// <summary>How far a place lies outside one side; negative for the side's inner half.</summary>
    public float DistanceOutside(int side, Vector3 place)
    {
        var start = Corners[side];
        var along = Corners[(side + 1) % Corners.Length] - start;
        return ((place.Z - start.Z) * along.X - (place.X - start.X) * along.Z) / MathF.Sqrt(along.X * along.X + along.Z * along.Z);
    }
}
