/// <summary>Helpers for a character's four vertices: upper left, upper right, lower right, lower left.</summary>
internal static class TextQuad
{
    /// <summary>Whether the character takes up space. False for tags and line feeds.</summary>
    public static bool HasArea(ReadOnlySpan<UiVertex> corners) =>
        corners[0].position.X != corners[2].position.X && corners[0].position.Y != corners[2].position.Y;

    public static void Move(Span<UiVertex> corners, Vector3 offset)
    {
        foreach (ref var corner in corners[..4])
            corner.position += offset;
    }
}
