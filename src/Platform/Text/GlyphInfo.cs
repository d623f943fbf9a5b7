namespace Platform;

/// <summary>Texture coordinates of a character, and its bounds relative to the baseline in pixels, with y up.</summary>
public readonly record struct GlyphInfo
{
    public int MinX { get; init; }

    public int MaxX { get; init; }

    public int MinY { get; init; }

    public int MaxY { get; init; }

    /// <summary>Distance to the next character.</summary>
    public int Advance { get; init; }

    public Vector2 UvTopLeft { get; init; }

    public Vector2 UvTopRight { get; init; }

    public Vector2 UvBottomRight { get; init; }

    public Vector2 UvBottomLeft { get; init; }
}
