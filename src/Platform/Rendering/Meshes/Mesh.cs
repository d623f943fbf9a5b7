using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>
/// Triangles that code may replace in each frame. Front faces are clockwise. Setters keep the given arrays without
/// copying them. With a count, they use only the first values, so one array can serve a mesh that grows and shrinks.
/// </summary>
public sealed partial class Mesh : Asset
{
    public const int UvChannelCount = 4;

    private readonly ArrayPrefix<Vector2>[] _uvs = new ArrayPrefix<Vector2>[UvChannelCount];
    private ArrayPrefix<Vector3> _vertices;
    private ArrayPrefix<Vector3> _normals;
    private ArrayPrefix<Vector4> _tangents;
    private ArrayPrefix<Vector4> _colors;
    private ArrayPrefix<int> _triangles;
    private int _highestIndex = -1;

    /// <summary>Whether vertices have changed since the bounds were set.</summary>
    private bool _areBoundsStale;

    public int VertexCount => _vertices.Count;

    public ReadOnlySpan<Vector3> Vertices => WithCpuCopy._vertices.Span;

    public ReadOnlySpan<Vector3> Normals => WithCpuCopy._normals.Span;

    public ReadOnlySpan<Vector4> Tangents => WithCpuCopy._tangents.Span;

    public ReadOnlySpan<Vector4> Colors => WithCpuCopy._colors.Span;

    public ReadOnlySpan<int> Triangles => WithCpuCopy._triangles.Span;

    /// <summary>
    /// Contains all vertices that triangles use. Recomputed after vertices or triangles are set. Cameras skip meshes whose bounds are out
    /// of view.
    /// </summary>
    public Bounds Bounds
    {
        get
        {
            if (_areBoundsStale && HasValidIndices)
                Bounds = ComputeBounds(Triangles, out _);
            return field;
        }

        set
        {
            field = value;
            _areBoundsStale = false;
        }
    }

    /// <summary>Incremented by each change so that the GPU copy is updated.</summary>
    internal int Version { get; private set; }

    /// <summary>Incremented when the triangles change.</summary>
    internal int TrianglesVersion { get; private set; }

    /// <summary>Whether every index has a vertex. False if code has set fewer vertices after the triangles.</summary>
    internal bool HasValidIndices => _highestIndex < _vertices.Count;

    public ReadOnlySpan<Vector2> GetUvs(int channel) => WithCpuCopy._uvs[channel].Span;

    public void Clear()
    {
        (_isOnlyOnGpu, CanReleaseCpuCopy) = (false, false);
        _vertices = default;
        _normals = default;
        _tangents = default;
        _colors = default;
        _triangles = default;
        _highestIndex = -1;
        Array.Clear(_uvs);
        ClearBones();
        _submeshes = [];
        Bounds = default;
        Version++;
        TrianglesVersion++;
    }

    public void SetVertices(Vector3[] vertices, int? count = null)
    {
        SetAttribute(ref _vertices, vertices, count);
        _areBoundsStale = _triangles.Count > 0;
    }

    public void SetNormals(Vector3[] normals, int? count = null) => SetAttribute(ref _normals, normals, count);

    public void SetTangents(Vector4[] tangents, int? count = null) => SetAttribute(ref _tangents, tangents, count);

    public void SetUvs(int channel, Vector2[] uvs, int? count = null) => SetAttribute(ref _uvs[channel], uvs, count);

    /// <summary>Values above 1 brighten the texture.</summary>
    public void SetColors(Vector4[] colors, int? count = null) => SetAttribute(ref _colors, colors, count);

    /// <summary>Sets the indices of the whole mesh and recomputes the bounds. Throws if an index has no vertex.</summary>
    public void SetTriangles(int[] triangles, int? count = null)
    {
        var indices = new ArrayPrefix<int>(triangles, count);
        var bounds = ComputeBounds(indices.Span, out var highest);
        SetTriangles(indices, highest, bounds);
    }

    /// <summary>Computes normals from the triangles. Vertices that several triangles share get a smooth normal.</summary>
    public void ComputeNormals()
    {
        var vertices = Vertices;
        var triangles = Triangles;
        var normals = new Vector3[vertices.Length];
        for (var i = 0; i + 2 < triangles.Length; i += 3)
        {
            var (a, b, c) = (triangles[i], triangles[i + 1], triangles[i + 2]);

            // The cross product grows with the triangle's area, so large triangles count more.
            var normal = Vector3.Cross(vertices[b] - vertices[a], vertices[c] - vertices[a]);
            normals[a] += normal;
            normals[b] += normal;
            normals[c] += normal;
        }

        for (var i = 0; i < normals.Length; i++)
            normals[i] = normals[i].ToDirection();
        SetNormals(normals);
    }

    /// <summary>Sets indices that are known to be valid, without checking them. The bounds stay empty.</summary>
    internal void SetTrianglesUnchecked(int[] triangles, int count) =>
        SetTriangles(new ArrayPrefix<int>(triangles, count), _vertices.Count - 1, default);

    protected override void OnDestroyed()
    {
        GpuCopy?.Dispose();
        GpuCopy = null;
    }

    private void SetTriangles(ArrayPrefix<int> triangles, int highestIndex, in Bounds bounds)
    {
        WithCpuCopy._triangles = triangles;
        CanReleaseCpuCopy = false;
        _highestIndex = highestIndex;
        _submeshes = [];
        Bounds = bounds;
        Version++;
        TrianglesVersion++;
    }

    /// <summary>Returns the bounds of all vertices that the triangles use. Throws if an index has no vertex.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private Bounds ComputeBounds(ReadOnlySpan<int> triangles, out int highestIndex)
    {
        var vertices = Vertices;
        var min = new Vector3(float.PositiveInfinity);
        var max = new Vector3(float.NegativeInfinity);
        var highest = -1;
        foreach (var index in triangles)
        {
            if ((uint)index >= (uint)vertices.Length)
                throw new ArgumentOutOfRangeException(nameof(triangles), $"Index {index} of mesh {Name} is past its {vertices.Length} vertices.");

            highest = Math.Max(highest, index);
            min = Vector3.Min(min, vertices[index]);
            max = Vector3.Max(max, vertices[index]);
        }

        highestIndex = highest;
        return triangles.IsEmpty ? default : Bounds.FromMinMax(min, max);
    }

    private void SetAttribute<T>(ref ArrayPrefix<T> attribute, T[] values, int? count)
    {
        WithCpuCopy.CanReleaseCpuCopy = false;
        attribute = new ArrayPrefix<T>(values, count);
        Version++;
    }

    /// <summary>An array of which only the first values are used.</summary>
    private struct ArrayPrefix<T>
    {
        private T[]? _array;

        public ArrayPrefix(T[] array, int? count)
        {
            _array = array;
            Count = count ?? array.Length;
            ArgumentOutOfRangeException.ThrowIfGreaterThan((uint)Count, (uint)array.Length, nameof(count));
        }

        public int Count { get; }

        public readonly ReadOnlySpan<T> Span => _array.AsSpan(0, Count);

        public void Release() => _array = null;
    }
}
