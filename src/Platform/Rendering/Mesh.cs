namespace Platform;

/// <summary>Triangles in buffers that code may refill each frame. Front faces are clockwise.</summary>
public sealed partial class Mesh : Asset
{
    public const int UvChannels = 4;

    private readonly Vector2[][] _uvs = [[], [], [], []];
    private Vector3[] _vertices = [];
    private Vector3[] _normals = [];
    private Vector4[] _tangents = [];
    private Vector4[] _colors = [];
    private int[] _triangles = [];
    private int _highestIndex = -1;

    public ReadOnlySpan<Vector3> Vertices => _vertices;

    public ReadOnlySpan<Vector3> Normals => _normals;

    public ReadOnlySpan<Vector4> Tangents => _tangents;

    public ReadOnlySpan<Vector4> Colors => _colors;

    public ReadOnlySpan<int> Triangles => _triangles;

    /// <summary>Holds all vertices that triangles use; cameras leave out meshes whose box they don't see.</summary>
    public Bounds Bounds { get; set; }

    /// <summary>Counts the changes, for those that keep a copy on the graphics card.</summary>
    internal int Version { get; private set; }

    /// <summary>Counts the changes of the triangles alone.</summary>
    internal int TrianglesVersion { get; private set; }

    /// <summary>Whether there is a vertex for every corner; code may have set fewer since it set the triangles.</summary>
    internal bool IsWhole => _highestIndex < _vertices.Length;

    /// <summary>The device's own copy.</summary>
    internal IDisposable? OnCard { get; set; }

    public ReadOnlySpan<Vector2> Uvs(int channel) => _uvs[channel];

    public void Clear()
    {
        _vertices = [];
        _normals = [];
        _tangents = [];
        _colors = [];
        _triangles = [];
        _highestIndex = -1;
        for (var i = 0; i < UvChannels; i++)
            _uvs[i] = [];
        _parts = [];
        Bounds = default;
        Version++;
        TrianglesVersion++;
    }

    /// <summary>Takes the array itself, without a copy; it may be longer than what the triangles use.</summary>
    public void SetVertices(Vector3[] vertices)
    {
        _vertices = vertices;
        Version++;
    }

    public void SetNormals(Vector3[] normals)
    {
        _normals = normals;
        Version++;
    }

    public void SetTangents(Vector4[] tangents)
    {
        _tangents = tangents;
        Version++;
    }

    public void SetUvs(int channel, Vector2[] uvs)
    {
        _uvs[channel] = uvs;
        Version++;
    }

    /// <summary>Values above 1 are kept.</summary>
    public void SetColors(Vector4[] colors)
    {
        _colors = colors;
        Version++;
    }

    /// <summary>
    /// Sets the indices of the whole mesh and recomputes the bounds; an index past the vertices is refused with an error.
    /// </summary>
    public void SetTriangles(int[] triangles)
    {
        var min = new Vector3(float.PositiveInfinity);
        var max = new Vector3(float.NegativeInfinity);
        var highest = -1;
        foreach (var index in triangles)
        {
            if ((uint)index >= (uint)_vertices.Length)
                throw new ArgumentOutOfRangeException(nameof(triangles), $"Index {index} of mesh {Name} is past its {_vertices.Length} vertices.");

            highest = Math.Max(highest, index);
            min = Vector3.Min(min, _vertices[index]);
            max = Vector3.Max(max, _vertices[index]);
        }

        _triangles = triangles;
        _highestIndex = highest;
        _parts = [];
        Bounds = triangles.Length == 0 ? default : Bounds.Between(min, max);
        Version++;
        TrianglesVersion++;
    }

    protected override void OnDestroyed()
    {
        OnCard?.Dispose();
        OnCard = null;
    }
}
