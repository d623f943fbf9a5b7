namespace GameEngine.SceneNS;

/// <summary>A mesh of many shapes with the same vertex count and triangles, such as quads. The arrays are reused.</summary>
/// <param name="shapeTriangles">Triangle indices of a shape, relative to its first vertex.</param>
internal sealed class MeshBatch(Mesh mesh, int verticesPerShape, int[] shapeTriangles, int uvSetCount = 1, bool hasColors = true)
{
    private const int MinShapeCapacity = 32;

    /// <summary>Triangle indices of a rectangle. Vertices 0 and 1 are on one side, 2 and 3 on the opposite side.</summary>
    public static readonly int[] QuadTriangles = [0, 3, 1, 0, 2, 3];

    private readonly Vector2[][] _uvs = [.. Enumerable.Repeat(Array.Empty<Vector2>(), uvSetCount)];
    private Vector3[] _vertices = [];
    private Vector4[] _colors = [];
    private int[] _triangles = [];

    /// <summary>The number of shapes whose triangle indices were written already. The indices never change.</summary>
    private int _triangulatedShapeCount;

    public int Count { get; private set; }

    public void Clear()
    {
        Count = 0;
        mesh.Clear();
    }

    /// <summary>Adds a shape and returns the index of its first vertex.</summary>
    public int Add()
    {
        var first = Count++ * verticesPerShape;
        if (first + verticesPerShape > _vertices.Length)
            GrowArrays();
        return first;
    }

    public Span<Vector3> GetVertices(int firstVertex) => _vertices.AsSpan(firstVertex, verticesPerShape);

    public Span<Vector2> GetUvs(int uvSet, int firstVertex) => _uvs[uvSet].AsSpan(firstVertex, verticesPerShape);

    public Span<Vector4> GetColors(int firstVertex) => _colors.AsSpan(firstVertex, verticesPerShape);

    /// <summary>Writes the added shapes to the mesh.</summary>
    public void UpdateMesh()
    {
        if (_vertices.Length == 0)
            return;

        AddTriangles();
        var vertices = Count * verticesPerShape;
        mesh.SetVertices(_vertices, vertices);
        for (var layer = 0; layer < uvSetCount; layer++)
            mesh.SetUvs(layer, _uvs[layer], vertices);
        if (hasColors)
            mesh.SetColors(_colors, vertices);
        mesh.SetTriangles(_triangles, Count * shapeTriangles.Length);
    }

    private void GrowArrays()
    {
        var capacity = Math.Max(MinShapeCapacity, _vertices.Length / verticesPerShape * 2) * verticesPerShape;
        Array.Resize(ref _vertices, capacity);
        for (var layer = 0; layer < uvSetCount; layer++)
            Array.Resize(ref _uvs[layer], capacity);
        if (hasColors)
            Array.Resize(ref _colors, capacity);
    }

    private void AddTriangles()
    {
        if (_triangles.Length < Count * shapeTriangles.Length)
            Array.Resize(ref _triangles, _vertices.Length / verticesPerShape * shapeTriangles.Length);
        for (; _triangulatedShapeCount < Count; _triangulatedShapeCount++)
        {
            for (var i = 0; i < shapeTriangles.Length; i++)
                _triangles[_triangulatedShapeCount * shapeTriangles.Length + i] =
                    _triangulatedShapeCount * verticesPerShape + shapeTriangles[i];
        }
    }
}
