namespace GameEngine.SceneNS;

/// <summary>A mesh of ground squares.</summary>
/// <param name="uvSetCount">The number of UV sets: 1, or 4 together with a vertex color that contains the texture indices.</param>
internal sealed class GroundMesh(Mesh mesh, int uvSetCount)
{
    private const int SubdivisionsPerSide = GridSceneDefine.GRID_SPLIT_CNT;
    private const int VerticesPerSquare = (SubdivisionsPerSide + 1) * (SubdivisionsPerSide + 1);

    private readonly MeshBatch _squares = new(mesh, VerticesPerSquare, CreateTriangles(), uvSetCount, hasColors: uvSetCount > 1);

    public void Clear() => _squares.Clear();

    public void Add(int row, int col, ReadOnlySpan<byte> textureIndices)
    {
        var first = _squares.Add();
        var vertices = _squares.GetVertices(first);

        // Without vertex colors, the shader reads the texture index from the height.
        var height = uvSetCount == 1 ? (float)textureIndices[0] / byte.MaxValue : 0;
        for (var i = 0; i < vertices.Length; i++)
        {
            var (z, x) = (i / (SubdivisionsPerSide + 1), i % (SubdivisionsPerSide + 1));
            vertices[i] = new Vector3(
                col * GridSceneDefine.GRID_SIZE + x * GridSceneDefine.GRID_SPLIT_SIZE,
                height,
                row * GridSceneDefine.GRID_SIZE + z * GridSceneDefine.GRID_SPLIT_SIZE);
        }

        if (uvSetCount > 1)
            _squares.GetColors(first).Fill(
                new Vector4(textureIndices[0], textureIndices[1], textureIndices[2], textureIndices[3]) / byte.MaxValue);

        for (var layer = 0; layer < uvSetCount; layer++)
        {
            var uvOffset = GridSceneDefine.GetUVByTexIndex(textureIndices[layer]);
            var size = GridSceneDefine.GetTexUVSize(textureIndices[layer]);
            var uvs = _squares.GetUvs(layer, first);
            for (var i = 0; i < uvs.Length; i++)
                uvs[i] = uvOffset + size * new Vector2(i % (SubdivisionsPerSide + 1), i / (SubdivisionsPerSide + 1));
        }
    }

    /// <summary>Writes the added squares to the mesh.</summary>
    public void UpdateMesh() => _squares.UpdateMesh();

    private static int[] CreateTriangles()
    {
        var triangles = new List<int>();
        for (var i = 0; i < SubdivisionsPerSide * SubdivisionsPerSide; i++)
        {
            var low = i / SubdivisionsPerSide * (SubdivisionsPerSide + 1) + i % SubdivisionsPerSide;
            var high = low + SubdivisionsPerSide + 1;
            triangles.AddRange([low, high + 1, low + 1, low, high, high + 1]);
        }

        return [.. triangles];
    }
}
