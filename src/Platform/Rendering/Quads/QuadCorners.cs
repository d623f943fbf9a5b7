namespace Platform;

/// <summary>Room for new corners in a <see cref="QuadMesh"/>; it is gone when more are added.</summary>
internal readonly ref struct QuadCorners(Span<Vector3> positions, Span<Vector2> uvs, Span<Vector4> colors)
{
    /// <summary>In the world.</summary>
    public Span<Vector3> Positions { get; } = positions;

    public Span<Vector2> Uvs { get; } = uvs;

    public Span<Vector4> Colors { get; } = colors;
}
