/// <summary>Quads that are drawn in two parts, pictures before letters. The arrays are kept from build to build.</summary>
internal sealed class BatchMesh
{
    private Vector3[] verts = [];
    private Vector2[] uv = [];
    private Vector4[] vertColors = [];

    /// <summary>Always the same pattern, so it is written once.</summary>
    private int[] triangles = [];

    private int _vertexCount;
    private int _pictureVertices;

    public Mesh Mesh { get; } = new() { Name = "Batch" };

    public void Begin(int mostQuads)
    {
        (_vertexCount, _pictureVertices) = (0, 0);
        if (verts.Length >= mostQuads * 4)
            return;

        verts = new Vector3[mostQuads * 4];
        uv = new Vector2[mostQuads * 4];
        vertColors = new Vector4[mostQuads * 4];
        triangles = new int[mostQuads * 6];
        for (var quad = 0; quad < mostQuads; quad++)
        {
            ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
            for (var i = 0; i < corners.Length; i++)
                triangles[quad * 6 + i] = quad * 4 + corners[i];
        }
    }

    /// <summary>Adds a quad; texture places go from the upper left corner round by the right.</summary>
    public void Add(Vector2 min, Vector2 max, float z, Color color, Vector2 leftTop, Vector2 rightTop, Vector2 rightBottom, Vector2 leftBottom)
    {
        var first = _vertexCount;
        (verts[first], uv[first]) = (new Vector3(min.X, max.Y, z), leftTop);
        (verts[first + 1], uv[first + 1]) = (new Vector3(max, z), rightTop);
        (verts[first + 2], uv[first + 2]) = (new Vector3(max.X, min.Y, z), rightBottom);
        (verts[first + 3], uv[first + 3]) = (new Vector3(min, z), leftBottom);
        vertColors.AsSpan(first, 4).Fill(color.ToVector4());
        _vertexCount += 4;
    }

    /// <summary>Ends the pictures; all further quads are letters.</summary>
    public void BeginLetters() => _pictureVertices = _vertexCount;

    /// <summary>Moves the latest quads sideways.</summary>
    public void Move(int quads, float x)
    {
        foreach (ref var vertex in verts.AsSpan(_vertexCount - quads * 4, quads * 4))
            vertex.X += x;
    }

    public void Finish()
    {
        Mesh.SetVertices(verts, _vertexCount);
        Mesh.SetUvs(0, uv, _vertexCount);
        Mesh.SetColors(vertColors, _vertexCount);
        Mesh.SetTriangleRuns(triangles, _pictureVertices / 4 * 6, (_vertexCount - _pictureVertices) / 4 * 6);
    }
}
