namespace Platform;

/// <summary>
/// One character of a text at its place: the start of its baseline, or the lower left corner of an inline slot. Tags and
/// line feeds have neither glyph nor room.
/// </summary>
internal struct PlacedGlyph
{
    public Glyph? Glyph;
    public int X;
    public int Y;
    public int Width;

    /// <summary>The height of an inline slot; 0 for letters.</summary>
    public int Height;

    public Color32 Color;
    public bool HasColor;
}
