using System.Runtime.InteropServices;

namespace Platform;

/// <summary>Collects the triangles of an element while they are built. Mesh effects can read and change them.</summary>
public sealed class UIMeshBuilder
{
    private readonly List<UIVertex> _vertices = [];
    private readonly List<int> _indices = [];

    public int VertexCount => _vertices.Count;

    public int IndexCount => _indices.Count;

    /// <summary>All vertices, which can be changed in place. The span is valid until vertices are added.</summary>
    public Span<UIVertex> Vertices => CollectionsMarshal.AsSpan(_vertices);

    public ReadOnlySpan<int> Indices => CollectionsMarshal.AsSpan(_indices);

    public void Clear()
    {
        _vertices.Clear();
        _indices.Clear();
    }

    public UIVertex GetVertex(int index) => _vertices[index];

    public void SetVertex(int index, in UIVertex vertex) => _vertices[index] = vertex;

    public void AddVertex(in UIVertex vertex) => _vertices.Add(vertex);

    public void AddVertex(Vector3 position, Color32 color, Vector2 uv) =>
        _vertices.Add(UIVertex.Default with { position = position, color = color, uv0 = new Vector4(uv, 0, 0) });

    public void AddTriangle(int index0, int index1, int index2)
    {
        _indices.Add(index0);
        _indices.Add(index1);
        _indices.Add(index2);
    }

    /// <summary>Adds four vertices in order, and the triangles 0, 1, 2 and 2, 3, 0.</summary>
    public void AddQuad(ReadOnlySpan<UIVertex> vertices)
    {
        var first = _vertices.Count;
        _vertices.AddRange(vertices[..4]);
        AddQuadTriangles(first);
    }

    /// <summary>Adds a rectangle with the vertices lower left, upper left, upper right, lower right.</summary>
    /// <param name="uvRect">Texture coordinates: left, bottom, right, top.</param>
    public void AddRect(Vector2 min, Vector2 max, Vector4 uvRect, Color32 color)
    {
        var first = _vertices.Count;
        AddVertex(new Vector3(min, 0), color, new Vector2(uvRect.X, uvRect.Y));
        AddVertex(new Vector3(min.X, max.Y, 0), color, new Vector2(uvRect.X, uvRect.W));
        AddVertex(new Vector3(max, 0), color, new Vector2(uvRect.Z, uvRect.W));
        AddVertex(new Vector3(max.X, min.Y, 0), color, new Vector2(uvRect.Z, uvRect.Y));
        AddQuadTriangles(first);
    }

    /// <summary>Appends three vertices per triangle to the list. For a quad, these are its vertices 0, 1, 2, 2, 3, 0.</summary>
    public void AppendTrianglesTo(List<UIVertex> triangleVertices)
    {
        triangleVertices.EnsureCapacity(triangleVertices.Count + _indices.Count);
        foreach (var index in _indices)
            triangleVertices.Add(_vertices[index]);
    }

    /// <summary>Adds a triangle for every three vertices of the list.</summary>
    public void AddTriangles(List<UIVertex> triangleVertices)
    {
        for (var i = 0; i + 2 < triangleVertices.Count; i += 3)
        {
            var first = _vertices.Count;
            _vertices.Add(triangleVertices[i]);
            _vertices.Add(triangleVertices[i + 1]);
            _vertices.Add(triangleVertices[i + 2]);
            AddTriangle(first, first + 1, first + 2);
        }
    }

    /// <summary>Adds vertices that the caller must fill.</summary>
    internal Span<UIVertex> AddVertices(int count)
    {
        var first = _vertices.Count;
        CollectionsMarshal.SetCount(_vertices, first + count);
        return Vertices[first..];
    }

    /// <summary>Adds the triangles of a quad whose vertices were added before.</summary>
    internal void AddQuadTriangles(int firstVertex)
    {
        AddTriangle(firstVertex, firstVertex + 1, firstVertex + 2);
        AddTriangle(firstVertex + 2, firstVertex + 3, firstVertex);
    }

    /// <summary>Appends copies of all triangles. The last copy is drawn on top.</summary>
    internal void AppendCopies(int copyCount)
    {
        var vertexCount = _vertices.Count;
        var indexCount = _indices.Count;
        _vertices.EnsureCapacity(vertexCount * (copyCount + 1));
        _indices.EnsureCapacity(indexCount * (copyCount + 1));
        for (var copy = 1; copy <= copyCount; copy++)
        {
            _vertices.AddRange(Vertices[..vertexCount]);
            for (var i = 0; i < indexCount; i++)
                _indices.Add(_indices[i] + copy * vertexCount);
        }
    }

    /// <exception cref="InvalidOperationException">A triangle refers to a missing vertex. The shape is empty then.</exception>
    internal void CopyTo(CanvasShape shape)
    {
        shape.Resize(0, 0);
        foreach (var index in Indices)
        {
            if ((uint)index >= (uint)_vertices.Count)
                throw new InvalidOperationException($"A triangle refers to vertex {index}, but there are only {_vertices.Count}.");
        }

        var source = Vertices;
        var hasExtras = false;
        foreach (ref readonly var vertex in source)
            hasExtras |= !ExtraVertexAttributes.AreDefault(vertex);

        shape.Resize(_vertices.Count, _indices.Count, hasExtras);
        var target = shape.Vertices;
        for (var i = 0; i < source.Length; i++)
        {
            ref var vertex = ref source[i];
            target[i] = new CanvasVertex
            {
                Position = vertex.position,
                Uv = new Vector2(vertex.uv0.X, vertex.uv0.Y),
                Color = vertex.color,
            };
        }

        for (var i = 0; i < shape.ExtraAttributes.Length; i++)
            shape.ExtraAttributes[i] = ExtraVertexAttributes.FromVertex(source[i]);
        Indices.CopyTo(shape.Indices);
    }
}
