namespace Platform;

/// <summary>The glyphs of a font at one size and style.</summary>
internal sealed class GlyphSet(Font font, int size, FontStyle style, FontMetrics metrics)
{
    private readonly Dictionary<int, Glyph> _glyphs = [];

    public FontMetrics Metrics { get; } = metrics;

    public Glyph Get(int codePoint)
    {
        if (!_glyphs.TryGetValue(codePoint, out var glyph))
            _glyphs.Add(codePoint, glyph = Create(codePoint));
        return glyph;
    }

    private Glyph Create(int codePoint)
    {
        var (face, glyph) = font.FindFace(codePoint);
        return new Glyph(face, glyph, size, style, face.GetAdvance(glyph, size, style));
    }
}
