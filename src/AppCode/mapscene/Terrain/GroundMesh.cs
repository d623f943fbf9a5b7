namespace GameEngine.SceneNS;

/// <summary>
/// Squares of ground in one mesh. Its arrays grow with the largest window and are handed to the mesh as they are: what lies
/// beyond the squares in use is not drawn.
/// </summary>
/// <param name="layers">Texture coordinates for each vertex: 1, or 4 together with a colour that holds the texture numbers.</param>
internal sealed class GroundMesh(Mesh mesh, int layers)
{
    private const int Split = GridSceneDefine.GRID_SPLIT_CNT;
    private const int VerticesPerSquare = (Split + 1) * (Split + 1);
    private const int IndicesPerSquare = Split * Split * 6;
    private const int SmallestRoom = 32;

    private readonly Vector2[][] _uvs = [.. Enumerable.Repeat(Array.Empty<Vector2>(), layers)];
    private Vector3[] _vertices = [];
    private Vector4[] _colors = [];
    private int[] _triangles = [];

    /// <summary>Squares in the present window.</summary>
    private int _count;

    /// <summary>Squares whose triangles stand in the array; they are the same in every window.</summary>
    private int _trianglesFor;

    public void Clear()
    {
        _count = 0;
        mesh.Clear();
    }

    public void Add(int row, int col, ReadOnlySpan<byte> textures)
    {
        var first = _count * VerticesPerSquare;
        Reserve(first + VerticesPerSquare);
        var numbers = layers == 1
            ? default
            : new Vector4(textures[0], textures[1], textures[2], textures[3]) / byte.MaxValue;

        // A mesh without colours has its texture's number as height, which only shaders see.
        var height = layers == 1 ? (float)textures[0] / byte.MaxValue : 0;
        for (var i = 0; i < VerticesPerSquare; i++)
        {
            var (z, x) = (i / (Split + 1), i % (Split + 1));
            _vertices[first + i] = new Vector3(
                col * GridSceneDefine.GRID_SIZE + x * GridSceneDefine.GRID_SPLIT_SIZE,
                height,
                row * GridSceneDefine.GRID_SIZE + z * GridSceneDefine.GRID_SPLIT_SIZE);
            if (layers > 1)
                _colors[first + i] = numbers;
        }

        for (var layer = 0; layer < layers; layer++)
        {
            var place = GridSceneDefine.GetUVByTexIndex(textures[layer]);
            var size = GridSceneDefine.GetTexUVSize(textures[layer]);
            var uvs = _uvs[layer].AsSpan(first, VerticesPerSquare);
            for (var i = 0; i < uvs.Length; i++)
                uvs[i] = place + size * new Vector2(i % (Split + 1), i / (Split + 1));
        }

        _count++;
    }

    /// <summary>Shows the squares that were added.</summary>
    public void Apply()
    {
        mesh.Clear();
        if (_vertices.Length == 0)
            return;

        RecalcTrigles();
        mesh.SetVertices(_vertices);
        for (var layer = 0; layer < layers; layer++)
            mesh.SetUvs(layer, _uvs[layer]);
        if (layers > 1)
            mesh.SetColors(_colors);
        mesh.SetTriangles(_triangles);
    }

    private void Reserve(int vertices)
    {
        if (vertices <= _vertices.Length)
            return;

        var room = Math.Max(SmallestRoom, _vertices.Length * 2);
        Array.Resize(ref _vertices, room);
        for (var layer = 0; layer < layers; layer++)
            Array.Resize(ref _uvs[layer], room);
        if (layers > 1)
            Array.Resize(ref _colors, room);
    }

    private void RecalcTrigles()
    {
        if (_triangles.Length < _count * IndicesPerSquare)
        {
            _triangles = new int[_vertices.Length / VerticesPerSquare * IndicesPerSquare];
            _trianglesFor = 0;
        }

        for (var square = _trianglesFor; square < _count; square++)
            AddTriangles(square);
        if (_count < _trianglesFor)
            _triangles.AsSpan(_count * IndicesPerSquare, (_trianglesFor - _count) * IndicesPerSquare).Clear();
        _trianglesFor = _count;
    }

    private void AddTriangles(int square)
    {
        var next = square * IndicesPerSquare;
        for (var i = 0; i < Split * Split; i++)
        {
            var low = square * VerticesPerSquare + i / Split * (Split + 1) + i % Split;
            var high = low + Split + 1;
            ReadOnlySpan<int> corners = [low, high + 1, low + 1, low, high, high + 1];
            corners.CopyTo(_triangles.AsSpan(next));
            next += corners.Length;
        }
    }
}
