namespace Platform;

/// <summary>Vertex attributes that most elements don't need: normal, tangent and additional texture coordinates.</summary>
internal struct ExtraVertexAttributes
{
    public static readonly ExtraVertexAttributes Default = FromVertex(UIVertex.Default);

    public Vector3 Normal;
    public Vector4 Tangent;
    public Vector2 Uv1;
    public Vector2 Uv2;
    public Vector2 Uv3;

    public static ExtraVertexAttributes FromVertex(in UIVertex vertex) => new()
    {
        Normal = vertex.normal,
        Tangent = vertex.tangent,
        Uv1 = new Vector2(vertex.uv1.X, vertex.uv1.Y),
        Uv2 = new Vector2(vertex.uv2.X, vertex.uv2.Y),
        Uv3 = new Vector2(vertex.uv3.X, vertex.uv3.Y),
    };

    public static bool AreDefault(in UIVertex vertex) =>
        vertex.normal == UIVertex.Default.normal && vertex.tangent == UIVertex.Default.tangent
        && vertex.uv1 == Vector4.Zero && vertex.uv2 == Vector4.Zero && vertex.uv3 == Vector4.Zero;
}
