namespace Platform;

/// <summary>Triangles of one element in its own space, with one look.</summary>
internal sealed class CanvasShape
{
    private CanvasVertex[] _vertices = [];
    private int[] _indices = [];

    public int VertexCount { get; private set; }

    public int IndexCount { get; private set; }

    public Material? Material { get; set; }

    /// <summary>None is white.</summary>
    public Texture? Texture { get; set; }

    public Span<CanvasVertex> Vertices => _vertices.AsSpan(0, VertexCount);

    public Span<int> Indices => _indices.AsSpan(0, IndexCount);

    /// <summary>Makes room; the old content is lost.</summary>
    public void Resize(int vertexCount, int indexCount)
    {
        if (_vertices.Length < vertexCount)
            _vertices = new CanvasVertex[vertexCount];
        if (_indices.Length < indexCount)
            _indices = new int[indexCount];
        VertexCount = vertexCount;
        IndexCount = indexCount;
    }
}
