namespace Platform;

/// <summary>
/// A character with its position: the start of its baseline, or the lower left corner of an inline image. Tags and line feeds have
/// no glyph and no size.
/// </summary>
internal struct PlacedGlyph
{
    public Glyph? Glyph;
    public int X;
    public int Y;
    public int Width;

    /// <summary>Height of an inline image; 0 for glyphs.</summary>
    public int Height;

    public Color32 Color;
    public bool HasColor;
}
