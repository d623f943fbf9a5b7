namespace Platform;

/// <summary>New vertices of a <see cref="QuadMesh"/>. They must be filled in before more are added.</summary>
internal readonly ref struct QuadCorners(Span<Vector3> positions, Span<Vector2> uvs, Span<Vector4> colors)
{
    /// <summary>In world space.</summary>
    public Span<Vector3> Positions { get; } = positions;

    public Span<Vector2> Uvs { get; } = uvs;

    public Span<Vector4> Colors { get; } = colors;
}
