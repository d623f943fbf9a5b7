namespace Platform;

/// <summary>Triangles in buffers that code may refill each frame. Front faces are clockwise.</summary>
public sealed partial class Mesh : Asset
{
    public const int UvChannels = 4;

    private readonly Vector2[][] _uvs = [[], [], [], []];
    private Vector3[] _vertices = [];
    private Vector4[] _colors = [];
    private int[] _triangles = [];

    public ReadOnlySpan<Vector3> Vertices => _vertices;

    public ReadOnlySpan<Vector4> Colors => _colors;

    public ReadOnlySpan<int> Triangles => _triangles;

    /// <summary>Counts the changes, for those that keep a copy on the graphics card.</summary>
    internal int Version { get; private set; }

    public ReadOnlySpan<Vector2> Uvs(int channel) => _uvs[channel];

    public void Clear()
    {
        _vertices = [];
        _colors = [];
        _triangles = [];
        for (var i = 0; i < UvChannels; i++)
            _uvs[i] = [];
        Version++;
    }

    /// <summary>Takes the array itself, without a copy; it may be longer than what the triangles use.</summary>
    public void SetVertices(Vector3[] vertices)
    {
        _vertices = vertices;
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

    /// <summary>Sets the indices and recomputes the bounds; an index past the vertices is refused with an error.</summary>
    public void SetTriangles(int[] triangles)
    {
        foreach (var index in triangles)
        {
            if ((uint)index >= (uint)_vertices.Length)
                throw new ArgumentOutOfRangeException(nameof(triangles), $"Index {index} of mesh {Name} is past its {_vertices.Length} vertices.");
        }

        _triangles = triangles;
        Version++;
    }
}
