namespace Platform;

/// <summary>Laid-out text. Objects with the same text and settings share it.</summary>
internal sealed class TextLayout
{
    /// <summary>Height of capital letters, as a fraction of the font size. Spaces are drawn as empty boxes of that height.</summary>
    private const float CapitalHeightRatio = 0.7f;

    public static readonly TextLayout Empty = new(null, [], [], [], Vector2.Zero, 0);

    private readonly Font? _font;
    private readonly PlacedGlyph[] _glyphs;

    public TextLayout(Font? font, TextCharacter[] characters, PlacedGlyph[] glyphs, TextLine[] lines, Vector2 size, int fontSize)
    {
        _font = font;
        _glyphs = glyphs;
        Characters = characters;
        Lines = lines;
        Size = size;
        FontSize = fontSize;
    }

    public TextCharacter[] Characters { get; }

    public TextLine[] Lines { get; }

    /// <summary>Width of the longest line and total height of all lines, in pixels.</summary>
    public Vector2 Size { get; }

    public int FontSize { get; }

    /// <summary>Whether lines were left out because they didn't fit.</summary>
    public bool IsTruncated { get; init; }

    /// <summary>Returns a cached layout or creates it.</summary>
    public static TextLayout Get(string text, in TextSettings settings)
    {
        var font = settings.Font != null ? settings.Font : Font.Default;

        // Only the vertices depend on the color, so strings that differ only in color share a layout.
        var key = settings with { Font = font, Color = default };
        if (!font.LayoutCache.TryGet(text, key, out var layout))
            font.LayoutCache.Add(text, key, layout = TextLayoutBuilder.Build(text, key, font));
        return layout;
    }

    /// <summary>
    /// Writes four vertices for each character that the span has space for: top left, top right, bottom right, bottom left.
    /// </summary>
    public void WriteVertices(Span<UIVertex> vertices, Color baseColor, float unitsPerPixel)
    {
        if (_font == null)
            return;

        RasterizeGlyphs(_font);
        Color32 defaultColor = baseColor;
        var empty = _font.EmptyUv;
        for (var i = 0; i < vertices.Length / 4; i++)
        {
            ref readonly var placed = ref _glyphs[i];
            var color = defaultColor;
            if (placed.HasColor)
                color = placed.Color with { a = (byte)(placed.Color.a * defaultColor.a / 255) };

            var (box, uv) = GetQuadBounds(placed, empty);
            box *= unitsPerPixel;
            var quad = vertices.Slice(i * 4, 4);
            SetVertex(ref quad[0], box.X, box.W, uv.X, uv.W, color);
            SetVertex(ref quad[1], box.Z, box.W, uv.Z, uv.W, color);
            SetVertex(ref quad[2], box.Z, box.Y, uv.Z, uv.Y, color);
            SetVertex(ref quad[3], box.X, box.Y, uv.X, uv.Y, color);
        }
    }

    /// <summary>
    /// Rasterizes missing glyphs. If this replaces the texture, starts again, since the new texture lacks the first glyphs.
    /// </summary>
    private void RasterizeGlyphs(Font font)
    {
        font.InvalidateBlurredGlyphs(_glyphs);
        for (var attempt = 0; attempt < 3; attempt++)
        {
            var version = font.AtlasVersion;
            foreach (ref readonly var placed in _glyphs.AsSpan())
            {
                if (placed.Glyph is { } glyph && glyph.AtlasVersion != font.AtlasVersion)
                    font.EnsureRasterized(glyph);
            }

            if (font.AtlasVersion == version)
                return;
        }
    }

    /// <summary>Returns the bounds of a character in pixels and in the texture: left, bottom, right, top.</summary>
    private static (Vector4 Box, Vector4 Uv) GetQuadBounds(in PlacedGlyph placed, Vector4 emptyUv)
    {
        var start = new Vector4(placed.X, placed.Y, placed.X, placed.Y);
        if (placed.Glyph is not { } glyph)
            return (start + new Vector4(0, 0, placed.Width, placed.Height), emptyUv);
        if (glyph.InkBounds == Vector4.Zero)
            return (start + new Vector4(0, 0, placed.Width, MathF.Round(glyph.Size * CapitalHeightRatio)), emptyUv);

        return (start + glyph.InkBounds, glyph.UvBounds);
    }

    private static void SetVertex(ref UIVertex vertex, float x, float y, float u, float v, Color32 color)
    {
        vertex = UIVertex.Default;
        vertex.position = new Vector3(x, y, 0);
        vertex.uv0 = new Vector4(u, v, 0, 0);
        vertex.color = color;
    }
}
