/// <summary>Quads that are drawn in two parts, pictures before letters. The arrays are kept from build to build.</summary>
internal sealed class BatchMesh
{
    private Vector3[] _vertices = [];
    private Vector2[] _uvs = [];
    private Vector4[] _colors = [];

    /// <summary>Always the same pattern, so it is written once.</summary>
    private int[] _triangles = [];

    private int _vertexCount;
    private int _pictureVertexCount;

    public Mesh Mesh { get; } = new() { Name = "Batch" };

    public void Begin(int mostQuads)
    {
        (_vertexCount, _pictureVertexCount) = (0, 0);
        if (_vertices.Length >= mostQuads * 4)
            return;

        _vertices = new Vector3[mostQuads * 4];
        _uvs = new Vector2[mostQuads * 4];
        _colors = new Vector4[mostQuads * 4];
        _triangles = new int[mostQuads * 6];
        for (var quad = 0; quad < mostQuads; quad++)
        {
            ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
            for (var i = 0; i < corners.Length; i++)
                _triangles[quad * 6 + i] = quad * 4 + corners[i];
        }
    }

    /// <summary>Adds a quad; texture places go from the upper left corner round by the right.</summary>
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

    /// <summary>Ends the pictures; all further quads are letters.</summary>
    public void BeginLetters() => _pictureVertexCount = _vertexCount;

    /// <summary>Moves the latest quads sideways.</summary>
    public void Move(int quads, float x)
    {
        foreach (ref var vertex in _vertices.AsSpan(_vertexCount - quads * 4, quads * 4))
            vertex.X += x;
    }

    public void Finish()
    {
        Mesh.SetVertices(_vertices, _vertexCount);
        Mesh.SetUvs(0, _uvs, _vertexCount);
        Mesh.SetColors(_colors, _vertexCount);
        Mesh.SetTriangleRuns(_triangles, _pictureVertexCount / 4 * 6, (_vertexCount - _pictureVertexCount) / 4 * 6);
    }
}
