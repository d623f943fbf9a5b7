namespace Platform;

/// <summary>A glyph of a font face at one size and style.</summary>
internal sealed class Glyph(FontFace face, ushort index, int size, FontStyle style, int advance)
{
    public FontFace Face { get; } = face;

    public ushort Index { get; } = index;

    public int Size { get; } = size;

    public FontStyle Style { get; } = style;

    /// <summary>Distance to the next character, in pixels.</summary>
    public int Advance { get; } = advance;

    /// <summary>The <see cref="Font.AtlasVersion"/> for which the glyph was rasterized; 0 if it must be rasterized before use.</summary>
    public int AtlasVersion { get; set; }

    /// <summary>Whether the glyph was rasterized too small, and is stretched, because the texture was full.</summary>
    public bool IsBlurred { get; set; }

    /// <summary>Bounds of the visible pixels, from the start of the baseline: left, bottom, right, top.</summary>
    public Vector4 InkBounds { get; set; }

    /// <summary>Texture coordinates of <see cref="InkBounds"/>: left, bottom, right, top.</summary>
    public Vector4 UvBounds { get; set; }
}
