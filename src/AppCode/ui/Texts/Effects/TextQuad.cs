/// <summary>The four corners of a letter: upper left, upper right, lower right, lower left.</summary>
internal static class TextQuad
{
    /// <summary>Whether the character is seen or at least takes room; tags and line feeds are not.</summary>
    public static bool HasArea(ReadOnlySpan<UiVertex> corners) =>
        corners[0].position.X != corners[2].position.X && corners[0].position.Y != corners[2].position.Y;

    public static void Move(Span<UiVertex> corners, Vector3 way)
    {
        foreach (ref var corner in corners[..4])
            corner.position += way;
    }
}
