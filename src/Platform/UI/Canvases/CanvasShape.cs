namespace Platform;

/// <summary>Triangles of a UI element with the same material and texture, in the element's local space.</summary>
internal sealed class CanvasShape
{
    private CanvasVertex[] _vertices = [];
    private int[] _indices = [];
    private ExtraVertexAttributes[] _extraAttributes = [];

    public int VertexCount { get; private set; }

    public int IndexCount { get; private set; }

    public Material? Material { get; set; }

    /// <summary>Replaces the material's main texture, unless it is null.</summary>
    public Texture? Texture { get; set; }

    public Span<CanvasVertex> Vertices => _vertices.AsSpan(0, VertexCount);

    public Span<int> Indices => _indices.AsSpan(0, IndexCount);

    /// <summary>One entry per vertex, or empty if all have the default values.</summary>
    public Span<ExtraVertexAttributes> ExtraAttributes => _extraAttributes.AsSpan(0, HasExtraAttributes ? VertexCount : 0);

    public bool HasExtraAttributes { get; private set; }

    /// <summary>Sets the number of vertices and indices. The old content is lost.</summary>
    public void Resize(int vertexCount, int indexCount, bool hasExtraAttributes = false)
    {
        if (_vertices.Length < vertexCount)
            _vertices = new CanvasVertex[vertexCount];
        if (_indices.Length < indexCount)
            _indices = new int[indexCount];
        if (hasExtraAttributes && _extraAttributes.Length < vertexCount)
            _extraAttributes = new ExtraVertexAttributes[vertexCount];
        HasExtraAttributes = hasExtraAttributes;
        VertexCount = vertexCount;
        IndexCount = indexCount;
    }
}

/// <summary>Vertex attributes that every element needs.</summary>
internal struct CanvasVertex
{
    public Vector3 Position;
    public Vector2 Uv;
    public Color32 Color;
}
