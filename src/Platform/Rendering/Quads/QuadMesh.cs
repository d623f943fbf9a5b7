namespace Platform;

/// <summary>
/// Quads and strips that are made anew for each picture. Lines, texts, particles and trails write theirs one behind the other,
/// so that neighbours of one material are one draw; the arrays are kept.
/// </summary>
internal sealed class QuadMesh
{
    private Vector3[] _positions = new Vector3[256];
    private Vector2[] _uvs = new Vector2[256];
    private Vector4[] _colors = new Vector4[256];
    private int[] _indices = new int[384];
    private int _cornerCount;

    public Mesh Mesh { get; } = new() { Name = "quads" };

    public int IndexCount { get; private set; }

    public void Clear() => _cornerCount = IndexCount = 0;

    /// <summary>Adds quads of four corners each, clockwise.</summary>
    public QuadCorners AddQuads(int count)
    {
        var corner = _cornerCount;
        var corners = Add(count * 4, count * 6, out var indices);
        for (var i = 0; i < indices.Length; i += 6, corner += 4)
        {
            indices[i] = corner;
            indices[i + 1] = corner + 1;
            indices[i + 2] = corner + 2;
            indices[i + 3] = corner;
            indices[i + 4] = corner + 2;
            indices[i + 5] = corner + 3;
        }

        return corners;
    }

    /// <summary>Adds a strip between pairs of corners, the left one before the right one.</summary>
    public QuadCorners AddStrip(int pairs)
    {
        var corner = _cornerCount;
        var corners = Add(pairs * 2, Math.Max(pairs - 1, 0) * 6, out var indices);
        for (var i = 0; i < indices.Length; i += 6, corner += 2)
        {
            indices[i] = corner;
            indices[i + 1] = corner + 2;
            indices[i + 2] = corner + 1;
            indices[i + 3] = corner + 1;
            indices[i + 4] = corner + 2;
            indices[i + 5] = corner + 3;
        }

        return corners;
    }

    /// <summary>Takes back all that came after that many indices.</summary>
    public void CutTo(int indexCount) => IndexCount = indexCount;

    /// <summary>Hands all that was added to the mesh.</summary>
    public void Finish()
    {
        Mesh.SetVertices(_positions, _cornerCount);
        Mesh.SetUvs(0, _uvs, _cornerCount);
        Mesh.SetColors(_colors, _cornerCount);
        Mesh.SetKnownTriangles(_indices, IndexCount, default);
    }

    private QuadCorners Add(int cornerCount, int indexCount, out Span<int> indices)
    {
        var (first, end) = (_cornerCount, _cornerCount + cornerCount);
        if (end > _positions.Length)
        {
            var room = Math.Max(end, _positions.Length * 2);
            Array.Resize(ref _positions, room);
            Array.Resize(ref _uvs, room);
            Array.Resize(ref _colors, room);
        }

        if (IndexCount + indexCount > _indices.Length)
            Array.Resize(ref _indices, Math.Max(IndexCount + indexCount, _indices.Length * 2));

        indices = _indices.AsSpan(IndexCount, indexCount);
        IndexCount += indexCount;
        _cornerCount = end;
        return new QuadCorners(_positions.AsSpan(first, cornerCount), _uvs.AsSpan(first, cornerCount), _colors.AsSpan(first, cornerCount));
    }
}
