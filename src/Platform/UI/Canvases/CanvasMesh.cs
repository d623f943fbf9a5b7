namespace Platform;

/// <summary>The triangles of one canvas while they are written; the arrays are kept.</summary>
internal sealed class CanvasMesh : IDisposable
{
    private readonly Vector2[][] _moreUvs = [[], [], []];
    private Vector3[] _positions = [];
    private Vector2[] _uvs = [];
    private Vector4[] _colors = [];
    private Vector3[] _normals = [];
    private Vector4[] _tangents = [];
    private int[] _indices = [];
    private bool _hasExtras;

    public Mesh Mesh { get; } = new() { Name = "Canvas" };

    public Span<Vector3> Positions => _positions;

    public Span<Vector2> Uvs => _uvs;

    public Span<Vector4> Colors => _colors;

    public Span<int> Indices => _indices;

    /// <param name="hasExtras">Whether some shape has more than the usual values.</param>
    public void Begin(int vertexCount, int indexCount, bool hasExtras)
    {
        _hasExtras = hasExtras;
        if (_positions.Length < vertexCount)
        {
            // Some room more, so that a growing screen does not make new arrays at each change.
            var room = vertexCount + vertexCount / 4;
            _positions = new Vector3[room];
            _uvs = new Vector2[room];
            _colors = new Vector4[room];
        }

        if (_indices.Length < indexCount)
            _indices = new int[indexCount + indexCount / 4];

        if (!hasExtras || _normals.Length >= _positions.Length)
            return;

        _normals = new Vector3[_positions.Length];
        _tangents = new Vector4[_positions.Length];
        for (var i = 0; i < _moreUvs.Length; i++)
            _moreUvs[i] = new Vector2[_positions.Length];
    }

    /// <summary>Writes what a shape's corners have beside place, colour and first texture coordinate.</summary>
    public void SetExtras(CanvasShape shape, int first)
    {
        if (!_hasExtras)
            return;

        for (var i = 0; i < shape.VertexCount; i++)
        {
            ref readonly var extra = ref shape.HasExtras ? ref shape.Extras[i] : ref CanvasExtra.Usual;
            var place = first + i;
            (_normals[place], _tangents[place]) = (extra.Normal, extra.Tangent);
            (_moreUvs[0][place], _moreUvs[1][place], _moreUvs[2][place]) = (extra.Uv1, extra.Uv2, extra.Uv3);
        }
    }

    public void Finish(int vertexCount, int indexCount)
    {
        var extraCount = _hasExtras ? vertexCount : 0;
        Mesh.SetVertices(_positions, vertexCount);
        Mesh.SetUvs(0, _uvs, vertexCount);
        Mesh.SetColors(_colors, vertexCount);
        Mesh.SetNormals(_normals, extraCount);
        Mesh.SetTangents(_tangents, extraCount);
        for (var i = 0; i < _moreUvs.Length; i++)
            Mesh.SetUvs(i + 1, _moreUvs[i], extraCount);
        Mesh.SetKnownTriangles(_indices, indexCount, default);
    }

    public void Dispose() => Mesh.DestroyNow();
}
