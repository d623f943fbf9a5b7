namespace Platform;

/// <summary>The glyphs of a font at one size and style.</summary>
internal sealed class GlyphSet(Font font, int size, FontStyle style, FontMetrics metrics)
{
    /// <summary>Characters per page of the glyph table. Characters above 0xFFFF are rare and kept in a dictionary.</summary>
    private const int PageSize = 256;

    private readonly Glyph?[]?[] _pages = new Glyph?[]?[0x10000 / PageSize];
    private readonly Dictionary<int, Glyph> _rareGlyphs = [];

    public FontMetrics Metrics { get; } = metrics;

    public Glyph Get(int codePoint)
    {
        if (codePoint >= 0x10000)
            return GetRareGlyph(codePoint);

        var page = _pages[codePoint / PageSize] ??= new Glyph?[PageSize];
        return page[codePoint % PageSize] ??= Create(codePoint);
    }

    private Glyph GetRareGlyph(int codePoint)
    {
        if (!_rareGlyphs.TryGetValue(codePoint, out var glyph))
            _rareGlyphs.Add(codePoint, glyph = Create(codePoint));
        return glyph;
    }

    private Glyph Create(int codePoint)
    {
        var (face, glyph) = font.FindFace(codePoint);
        return new Glyph(face, glyph, size, style, face.GetAdvance(glyph, size, style));
    }
}
