namespace Platform;

/// <summary>Writes the triangles of a canvas into a mesh. The arrays are reused.</summary>
internal sealed class CanvasMesh : IDisposable
{
    private readonly Vector2[][] _extraUvs = [[], [], []];
    private Vector3[] _positions = [];
    private Vector2[] _uvs = [];
    private Vector4[] _colors = [];
    private Vector3[] _normals = [];
    private Vector4[] _tangents = [];
    private int[] _indices = [];
    private bool _hasExtraAttributes;

    public Mesh Mesh { get; } = new() { Name = "Canvas" };

    public Span<Vector3> Positions => _positions;

    public Span<Vector2> Uvs => _uvs;

    public Span<Vector4> Colors => _colors;

    public Span<int> Indices => _indices;

    /// <param name="hasExtraAttributes">Whether any shape has <see cref="ExtraVertexAttributes"/> values.</param>
    public void EnsureCapacity(int vertexCount, int indexCount, bool hasExtraAttributes)
    {
        _hasExtraAttributes = hasExtraAttributes;
        if (_positions.Length < vertexCount)
        {
            // Additional capacity, so a growing UI doesn't allocate new arrays after each change.
            var capacity = vertexCount + vertexCount / 4;
            _positions = new Vector3[capacity];
            _uvs = new Vector2[capacity];
            _colors = new Vector4[capacity];
        }

        if (_indices.Length < indexCount)
            _indices = new int[indexCount + indexCount / 4];

        if (!hasExtraAttributes || _normals.Length >= _positions.Length)
            return;

        _normals = new Vector3[_positions.Length];
        _tangents = new Vector4[_positions.Length];
        for (var i = 0; i < _extraUvs.Length; i++)
            _extraUvs[i] = new Vector2[_positions.Length];
    }

    /// <summary>Writes the <see cref="ExtraVertexAttributes"/> values of a shape.</summary>
    public void SetExtraAttributes(CanvasShape shape, int firstVertex)
    {
        if (!_hasExtraAttributes)
            return;

        for (var i = 0; i < shape.VertexCount; i++)
        {
            ref readonly var extra = ref shape.HasExtraAttributes ? ref shape.ExtraAttributes[i] : ref ExtraVertexAttributes.Default;
            var index = firstVertex + i;
            (_normals[index], _tangents[index]) = (extra.Normal, extra.Tangent);
            (_extraUvs[0][index], _extraUvs[1][index], _extraUvs[2][index]) = (extra.Uv1, extra.Uv2, extra.Uv3);
        }
    }

    public void UpdateMesh(int vertexCount, int indexCount)
    {
        var extraCount = _hasExtraAttributes ? vertexCount : 0;
        Mesh.SetVertices(_positions, vertexCount);
        Mesh.SetUvs(0, _uvs, vertexCount);
        Mesh.SetColors(_colors, vertexCount);
        Mesh.SetNormals(_normals, extraCount);
        Mesh.SetTangents(_tangents, extraCount);
        for (var i = 0; i < _extraUvs.Length; i++)
            Mesh.SetUvs(i + 1, _extraUvs[i], extraCount);
        Mesh.SetTrianglesUnchecked(_indices, indexCount);
    }

    public void Dispose() => Mesh.DestroyNow();
}
