namespace Platform;

/// <summary>A navigation mesh. It has no effect until it is added to <see cref="NavSystem"/>.</summary>
public sealed class NavMesh : Asset
{
    private readonly Vector3[] _vertices;
    private readonly int[] _triangles;
    private readonly byte[] _areas;

    /// <param name="vertices">In the mesh's own space. Triangles are connected if they share both ends of a side.</param>
    /// <param name="triangles">Three vertex indices per triangle.</param>
    /// <param name="areas">
    /// The area type of each triangle, as an index from <see cref="NavAreas"/>. Null uses the first type for all.
    /// </param>
    public NavMesh(Vector3[] vertices, int[] triangles, byte[]? areas = null)
    {
        areas ??= new byte[triangles.Length / 3];
        if (triangles.Length != areas.Length * 3)
            throw new ArgumentException("Each triangle needs three vertices and an area.", nameof(areas));
        if (triangles.Any(index => (uint)index >= (uint)vertices.Length))
            throw new ArgumentOutOfRangeException(nameof(triangles), "A triangle has an invalid vertex index.");

        (_vertices, _triangles, _areas) = (vertices, triangles, areas);
        var (min, max) = (vertices.FirstOrDefault(), vertices.FirstOrDefault());
        foreach (var vertex in vertices)
            (min, max) = (Vector3.Min(min, vertex), Vector3.Max(max, vertex));
        SourceBounds = Bounds.FromMinMax(min, max);
    }

    /// <summary>Position in the world.</summary>
    public Vector3 Position { get; init; }

    public Quaternion Rotation { get; init; } = Quaternion.Identity;

    /// <summary>Bounds of the geometry from which the mesh was built, in the mesh's own space.</summary>
    public Bounds SourceBounds { get; init; }

    public ReadOnlySpan<Vector3> Vertices => _vertices;

    public ReadOnlySpan<int> Triangles => _triangles;

    public ReadOnlySpan<byte> Areas => _areas;
}
