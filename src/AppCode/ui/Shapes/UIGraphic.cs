/// <summary>Draws triangles that are added by code. Changes are visible once the mesh has been marked as dirty.</summary>
public sealed class UIGraphic : Graphic
{
    private readonly List<UIVertex> _vertices = [];
    private readonly List<int> _indices = [];

    public void Clear()
    {
        _vertices.Clear();
        _indices.Clear();
    }

    /// <summary>Returns the new vertex's index.</summary>
    public int AddVertex(UIVertex vertex)
    {
        _vertices.Add(vertex);
        return _vertices.Count - 1;
    }

    public int AddVertex(float x, float y, float z, Color32 color) => AddVertex(x, y, z, color, 0, 0);

    public int AddVertex(float x, float y, float z, Color32 color, float uvx, float uvy) =>
        AddVertex(new UIVertex { position = new Vector3(x, y, z), color = color, uv0 = new Vector4(uvx, uvy, 0, 0) });

    public int AddVertex(Vector3 position, Color32 color, Vector2 uv0, Vector2 uv1, Vector3 normal, Vector4 tangent) =>
        AddVertex(new UIVertex
        {
            position = position,
            color = color,
            uv0 = new Vector4(uv0, 0, 0),
            uv1 = new Vector4(uv1, 0, 0),
            normal = normal,
            tangent = tangent with { W = 0 },
        });

    public void AddTriangle(int a, int b, int c) => _indices.AddRange([a, b, c]);

    protected override void FillMesh(UIMeshBuilder mesh)
    {
        if (_vertices.Count == 0 || _indices.Count == 0)
            return;

        foreach (var vertex in _vertices)
            mesh.AddVertex(vertex);
        for (var i = 0; i + 2 < _indices.Count; i += 3)
            mesh.AddTriangle(_indices[i], _indices[i + 1], _indices[i + 2]);
    }
}
