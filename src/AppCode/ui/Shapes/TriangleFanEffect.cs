/// <summary>Base class of effects that draw an image as triangles around its pivot.</summary>
public abstract class TriangleFanEffect : MeshEffect
{
    /// <summary>Converts a position within the sprite, from 0 to 1, to texture coordinates.</summary>
    protected static Vector2 UVConvert(Vector2 org_uv, Vector2 uv0, Vector2 uv2) => uv0 + org_uv * (uv2 - uv0);

    /// <summary>Returns the texture coordinates of the image's lower left and upper right corners, and clears its mesh.</summary>
    private protected static (Vector2 Min, Vector2 Max) GetUvsAndClear(UIMeshBuilder mesh)
    {
        var (min, max) = mesh.VertexCount < 3 ? default : (mesh.GetVertex(0).uv0, mesh.GetVertex(2).uv0);
        mesh.Clear();
        return (new Vector2(min.X, min.Y), new Vector2(max.X, max.Y));
    }

    /// <summary>Adds a quad of one color.</summary>
    private protected static void AddQuad(UIMeshBuilder mesh, Color32 color, ReadOnlySpan<Vector2> vertices, ReadOnlySpan<Vector2> uvs)
    {
        Span<UIVertex> quad = stackalloc UIVertex[4];
        for (var i = 0; i < quad.Length; i++)
            quad[i] = UIVertex.Default with { position = new Vector3(vertices[i], 0), color = color, uv0 = new Vector4(uvs[i], 0, 0) };
        mesh.AddQuad(quad);
    }
}
