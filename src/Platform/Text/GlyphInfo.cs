namespace Platform;

/// <summary>Where a character lies in the font's texture and how it stands on the line, in pixels, y up.</summary>
public readonly record struct GlyphInfo
{
    public int MinX { get; init; }

    public int MaxX { get; init; }

    public int MinY { get; init; }

    public int MaxY { get; init; }

    /// <summary>The way to the next character.</summary>
    public int Advance { get; init; }

    public Vector2 UvTopLeft { get; init; }

    public Vector2 UvTopRight { get; init; }

    public Vector2 UvBottomRight { get; init; }

    public Vector2 UvBottomLeft { get; init; }
}
