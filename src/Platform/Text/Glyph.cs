namespace Platform;

/// <summary>One character of a font at one size and style.</summary>
internal sealed class Glyph(FontFace face, ushort index, int size, FontStyle style, int advance)
{
    public FontFace Face { get; } = face;

    public ushort Index { get; } = index;

    public int Size { get; } = size;

    public FontStyle Style { get; } = style;

    /// <summary>Whole pixels to the next character.</summary>
    public int Advance { get; } = advance;

    /// <summary>The texture's generation that holds the glyph; 0 before it was first drawn.</summary>
    public int Generation { get; set; }

    /// <summary>Whether it was drawn with fewer pixels than it should have, for want of room.</summary>
    public bool IsBlurred { get; set; }

    /// <summary>The ink's corners in pixels from the start of the baseline: left, bottom, right, top.</summary>
    public Vector4 Ink { get; set; }

    /// <summary>The ink's place in the texture: left, bottom, right, top.</summary>
    public Vector4 Uv { get; set; }
}
