namespace Platform;

/// <summary>A convex area that characters can't enter.</summary>
/// <param name="Vertices">In the world, clockwise as seen from above.</param>
/// <param name="Box">The bounds, including the height.</param>
internal sealed record NavHole(Vector3[] Vertices, Bounds Box)
{
    /// <summary>Returns the distance from the line through one side. Negative on the hole's side of the line.</summary>
    public float GetSignedDistance(int sideIndex, Vector3 point)
    {
        var start = Vertices[sideIndex];
        var along = Vertices[(sideIndex + 1) % Vertices.Length] - start;
        return ((point.Z - start.Z) * along.X - (point.X - start.X) * along.Z) / MathF.Sqrt(along.X * along.X + along.Z * along.Z);
    }
}
