namespace GameEngine.SceneNS;

/// <summary>A mesh of ground squares.</summary>
/// <param name="layers">The number of UV sets: 1, or 4 together with a vertex color that contains the texture indices.</param>
internal sealed class GroundMesh(Mesh mesh, int layers)
{
    private const int SplitCount = GridSceneDefine.GRID_SPLIT_CNT;
    private const int VerticesPerSquare = (SplitCount + 1) * (SplitCount + 1);

    private readonly MeshBatch _squares = new(mesh, VerticesPerSquare, CreateTriangles(), layers, hasColors: layers > 1);

    public void Clear() => _squares.Clear();

    public void Add(int row, int col, ReadOnlySpan<byte> textures)
    {
        var first = _squares.Add();
        var vertices = _squares.GetVertices(first);

        // Without vertex colors, the shader reads the texture index from the height.
        var height = layers == 1 ? (float)textures[0] / byte.MaxValue : 0;
        for (var i = 0; i < vertices.Length; i++)
        {
            var (z, x) = (i / (SplitCount + 1), i % (SplitCount + 1));
            vertices[i] = new Vector3(
                col * GridSceneDefine.GRID_SIZE + x * GridSceneDefine.GRID_SPLIT_SIZE,
                height,
                row * GridSceneDefine.GRID_SIZE + z * GridSceneDefine.GRID_SPLIT_SIZE);
        }

        if (layers > 1)
            _squares.GetColors(first).Fill(new Vector4(textures[0], textures[1], textures[2], textures[3]) / byte.MaxValue);

        for (var layer = 0; layer < layers; layer++)
        {
            var uvOffset = GridSceneDefine.GetUVByTexIndex(textures[layer]);
            var size = GridSceneDefine.GetTexUVSize(textures[layer]);
            var uvs = _squares.GetUvs(layer, first);
            for (var i = 0; i < uvs.Length; i++)
                uvs[i] = uvOffset + size * new Vector2(i % (SplitCount + 1), i / (SplitCount + 1));
        }
    }

    /// <summary>Writes the added squares to the mesh.</summary>
    public void Apply() => _squares.Apply();

    private static int[] CreateTriangles()
    {
        var triangles = new List<int>();
        for (var i = 0; i < SplitCount * SplitCount; i++)
        {
            var low = i / SplitCount * (SplitCount + 1) + i % SplitCount;
            var high = low + SplitCount + 1;
            triangles.AddRange([low, high + 1, low + 1, low, high, high + 1]);
        }

        return [.. triangles];
    }
}
