namespace Platform;

/// <summary>
/// Quads and strips that are rebuilt in each frame. Lines, text, particles and trails are stored back to back so that neighbors with the
/// same material become one draw.
/// </summary>
internal sealed class QuadMesh
{
    private Vector3[] _positions = new Vector3[256];
    private Vector2[] _uvs = new Vector2[256];
    private Vector4[] _colors = new Vector4[256];
    private int[] _indices = new int[384];
    private int _vertexCount;

    public Mesh Mesh { get; } = new() { Name = "quads" };

    public int IndexCount { get; private set; }

    public void Clear() => _vertexCount = IndexCount = 0;

    /// <summary>Adds quads of four vertices each, in clockwise order.</summary>
    public QuadVertices AddQuads(int count)
    {
        var vertex = _vertexCount;
        var vertices = Add(count * 4, count * 6, out var indices);
        for (var i = 0; i < indices.Length; i += 6, vertex += 4)
        {
            indices[i] = vertex;
            indices[i + 1] = vertex + 1;
            indices[i + 2] = vertex + 2;
            indices[i + 3] = vertex;
            indices[i + 4] = vertex + 2;
            indices[i + 5] = vertex + 3;
        }

        return vertices;
    }

    /// <summary>Adds a triangle strip of vertex pairs, in which the left vertex comes first.</summary>
    public QuadVertices AddStrip(int pairCount)
    {
        var vertex = _vertexCount;
        var vertices = Add(pairCount * 2, Math.Max(pairCount - 1, 0) * 6, out var indices);
        for (var i = 0; i < indices.Length; i += 6, vertex += 2)
        {
            indices[i] = vertex;
            indices[i + 1] = vertex + 2;
            indices[i + 2] = vertex + 1;
            indices[i + 3] = vertex + 1;
            indices[i + 4] = vertex + 2;
            indices[i + 5] = vertex + 3;
        }

        return vertices;
    }

    public void Truncate(int indexCount) => IndexCount = indexCount;

    /// <summary>Passes the added quads to the mesh.</summary>
    public void UpdateMesh()
    {
        Mesh.SetVertices(_positions, _vertexCount);
        Mesh.SetUvs(0, _uvs, _vertexCount);
        Mesh.SetColors(_colors, _vertexCount);
        Mesh.SetTrianglesUnchecked(_indices, IndexCount);
    }

    private QuadVertices Add(int vertexCount, int indexCount, out Span<int> indices)
    {
        var (first, end) = (_vertexCount, _vertexCount + vertexCount);
        if (end > _positions.Length)
        {
            var capacity = Math.Max(end, _positions.Length * 2);
            Array.Resize(ref _positions, capacity);
            Array.Resize(ref _uvs, capacity);
            Array.Resize(ref _colors, capacity);
        }

        if (IndexCount + indexCount > _indices.Length)
            Array.Resize(ref _indices, Math.Max(IndexCount + indexCount, _indices.Length * 2));

        indices = _indices.AsSpan(IndexCount, indexCount);
        IndexCount += indexCount;
        _vertexCount = end;
        return new QuadVertices(_positions.AsSpan(first, vertexCount), _uvs.AsSpan(first, vertexCount), _colors.AsSpan(first, vertexCount));
    }
}

/// <summary>New vertices of a <see cref="QuadMesh"/>. They must be filled in before more are added.</summary>
internal readonly ref struct QuadVertices(Span<Vector3> positions, Span<Vector2> uvs, Span<Vector4> colors)
{
    /// <summary>In world space.</summary>
    public Span<Vector3> Positions { get; } = positions;

    public Span<Vector2> Uvs { get; } = uvs;

    public Span<Vector4> Colors { get; } = colors;
}
