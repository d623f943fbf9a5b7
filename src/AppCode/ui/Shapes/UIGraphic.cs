/// <summary>Shows triangles that code puts together. A change is seen once the mesh is marked as dirty.</summary>
public sealed class UIGraphic : Graphic
{
    private readonly List<UiVertex> m_Vertices = [];
    private readonly List<int> m_Indexes = [];

    public void Clear()
    {
        m_Vertices.Clear();
        m_Indexes.Clear();
    }

    /// <summary>Tells the new corner's index.</summary>
    public int AddVertex(UiVertex vertex)
    {
        m_Vertices.Add(vertex);
        return m_Vertices.Count - 1;
    }

    public int AddVertex(float x, float y, float z, Color32 color) => AddVertex(x, y, z, color, 0, 0);

    public int AddVertex(float x, float y, float z, Color32 color, float uvx, float uvy) =>
        AddVertex(new UiVertex { position = new Vector3(x, y, z), color = color, uv0 = new Vector4(uvx, uvy, 0, 0) });

    public int AddVertex(Vector3 position, Color32 color, Vector2 uv0, Vector2 uv1, Vector3 normal, Vector4 tangent) =>
        AddVertex(new UiVertex
        {
            position = position,
            color = color,
            uv0 = new Vector4(uv0, 0, 0),
            uv1 = new Vector4(uv1, 0, 0),
            normal = normal,
            tangent = tangent with { W = 0 },
        });

    public void AddTriangle(int a, int b, int c) => m_Indexes.AddRange([a, b, c]);

    protected override void FillMesh(VertexHelper vh)
    {
        if (m_Vertices.Count == 0 || m_Indexes.Count == 0)
            return;

        foreach (var vertex in m_Vertices)
            vh.AddVertex(vertex);
        for (var i = 0; i + 2 < m_Indexes.Count; i += 3)
            vh.AddTriangle(m_Indexes[i], m_Indexes[i + 1], m_Indexes[i + 2]);
    }
}
