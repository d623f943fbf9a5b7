/// <summary>A mesh of quads with two submeshes: images, then text characters. Its arrays are reused whenever it is rebuilt.</summary>
internal sealed class BatchMesh
{
    private Vector3[] _vertices = [];
    private Vector2[] _uvs = [];
    private Vector4[] _colors = [];

    /// <summary>Three indices per triangle. Their pattern never changes, so they are only written when the arrays grow.</summary>
    private int[] _indices = [];

    private int _vertexCount;
    private int _imageVertexCount;

    public Mesh Mesh { get; } = new() { Name = "Batch" };

    public void Reset(int maxQuads)
    {
        (_vertexCount, _imageVertexCount) = (0, 0);
        if (_vertices.Length >= maxQuads * 4)
            return;

        _vertices = new Vector3[maxQuads * 4];
        _uvs = new Vector2[maxQuads * 4];
        _colors = new Vector4[maxQuads * 4];
        _indices = new int[maxQuads * 6];
        for (var quad = 0; quad < maxQuads; quad++)
        {
            ReadOnlySpan<int> quadIndices = [0, 1, 2, 0, 2, 3];
            for (var i = 0; i < quadIndices.Length; i++)
                _indices[quad * 6 + i] = quad * 4 + quadIndices[i];
        }
    }

    /// <summary>Adds a quad, for which <see cref="Reset"/> must have reserved space.</summary>
    public void Add(Vector2 min, Vector2 max, float z, Color color, Vector2 leftTop, Vector2 rightTop, Vector2 rightBottom, Vector2 leftBottom)
    {
        var first = _vertexCount;
        (_vertices[first], _uvs[first]) = (new Vector3(min.X, max.Y, z), leftTop);
        (_vertices[first + 1], _uvs[first + 1]) = (new Vector3(max, z), rightTop);
        (_vertices[first + 2], _uvs[first + 2]) = (new Vector3(max.X, min.Y, z), rightBottom);
        (_vertices[first + 3], _uvs[first + 3]) = (new Vector3(min, z), leftBottom);
        _colors.AsSpan(first, 4).Fill(color.ToVector4());
        _vertexCount += 4;
    }

    /// <summary>Ends the submesh of images; all further quads are text characters.</summary>
    public void BeginTextSubmesh() => _imageVertexCount = _vertexCount;

    /// <summary>Moves the most recently added quads horizontally.</summary>
    public void ShiftLastQuads(int count, float distance)
    {
        foreach (ref var vertex in _vertices.AsSpan(_vertexCount - count * 4, count * 4))
            vertex.X += distance;
    }

    public void UpdateMesh()
    {
        Mesh.SetVertices(_vertices, _vertexCount);
        Mesh.SetUvs(0, _uvs, _vertexCount);
        Mesh.SetColors(_colors, _vertexCount);
        Mesh.SetSubmeshTriangles(_indices, _imageVertexCount / 4 * 6, (_vertexCount - _imageVertexCount) / 4 * 6);
    }
}
