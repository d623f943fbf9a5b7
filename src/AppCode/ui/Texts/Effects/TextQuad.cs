/// <summary>Helpers for a character's four vertices: upper left, upper right, lower right, lower left.</summary>
internal static class TextQuad
{
    /// <summary>Whether the character takes up space. False for tags and line feeds.</summary>
    public static bool HasArea(ReadOnlySpan<UIVertex> vertices) =>
        vertices[0].position.X != vertices[2].position.X && vertices[0].position.Y != vertices[2].position.Y;

    public static void Move(Span<UIVertex> vertices, Vector3 offset)
    {
        foreach (ref var vertex in vertices[..4])
            vertex.position += offset;
    }
}
