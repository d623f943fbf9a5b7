namespace GameEngine.SceneNS;

/// <summary>Pieces of one shape in a mesh. Its arrays grow with the largest number of pieces and serve again.</summary>
/// <param name="corners">A piece's vertices.</param>
/// <param name="pattern">A piece's triangles, by its own vertices.</param>
internal sealed class PieceMesh(Mesh mesh, int corners, int[] pattern, int uvLayers = 1, bool hasColors = true)
{
    /// <summary>A rectangle whose vertices go along its first side, then along the other.</summary>
    public static readonly int[] Quad = [0, 3, 1, 0, 2, 3];

    private const int SmallestRoom = 32;

    private readonly Vector2[][] _uvs = [.. Enumerable.Repeat(Array.Empty<Vector2>(), uvLayers)];
    private Vector3[] _vertices = [];
    private Vector4[] _colors = [];
    private int[] _triangles = [];

    /// <summary>Pieces whose triangles stand in the array; they are always the same.</summary>
    private int _trianglesFor;

    public int Count { get; private set; }

    /// <summary>Empties the mesh, for other pieces.</summary>
    public void Clear()
    {
        Count = 0;
        mesh.Clear();
    }

    /// <summary>Adds a piece and returns the place of its first vertex.</summary>
    public int Add()
    {
        var first = Count++ * corners;
        if (first + corners > _vertices.Length)
            Grow();
        return first;
    }

    public Span<Vector3> Vertices(int first) => _vertices.AsSpan(first, corners);

    public Span<Vector2> Uvs(int layer, int first) => _uvs[layer].AsSpan(first, corners);

    public Span<Vector4> Colors(int first) => _colors.AsSpan(first, corners);

    /// <summary>Shows the pieces that were added.</summary>
    public void Apply()
    {
        if (_vertices.Length == 0)
            return;

        AddTriangles();
        var vertices = Count * corners;
        mesh.SetVertices(_vertices, vertices);
        for (var layer = 0; layer < uvLayers; layer++)
            mesh.SetUvs(layer, _uvs[layer], vertices);
        if (hasColors)
            mesh.SetColors(_colors, vertices);
        mesh.SetTriangles(_triangles, Count * pattern.Length);
    }

    private void Grow()
    {
        var room = Math.Max(SmallestRoom, _vertices.Length / corners * 2) * corners;
        Array.Resize(ref _vertices, room);
        for (var layer = 0; layer < uvLayers; layer++)
            Array.Resize(ref _uvs[layer], room);
        if (hasColors)
            Array.Resize(ref _colors, room);
    }

    private void AddTriangles()
    {
        if (_triangles.Length < Count * pattern.Length)
            Array.Resize(ref _triangles, _vertices.Length / corners * pattern.Length);
        for (; _trianglesFor < Count; _trianglesFor++)
        {
            for (var i = 0; i < pattern.Length; i++)
                _triangles[_trianglesFor * pattern.Length + i] = _trianglesFor * corners + pattern[i];
        }
    }
}
