using SkiaSharp;

namespace Platform;

/// <summary>One face of a font file: measures and draws its glyphs. The only place that calls the drawing library for text.</summary>
internal sealed class FontFace : IDisposable
{
    /// <summary>How far slanted letters lean, for faces without an italic of their own.</summary>
    private const float Slant = -0.2f;

    private const float BoldGrowth = 0.04f;

    /// <summary>The files of open faces: games often give one font several names.</summary>
    private static readonly List<WeakReference<SKData>> s_files = [];

    private readonly SKTypeface _typeface;

    /// <summary>Held for the next face of the same file.</summary>
    private readonly SKData? _file;
    private readonly Dictionary<(int Size, FontStyle Style), SKFont> _fonts = [];
    private readonly SKPaint _paint = new() { Color = SKColors.White, IsAntialias = true };

    /// <summary>Bytes that the library keeps for the face.</summary>
    private readonly long _size;
    private bool _isDisposed;

    private FontFace(SKTypeface typeface, SKData? file)
    {
        _typeface = typeface;
        _file = file;
        _size = file?.Size ?? 0;
        if (_size > 0)
            GC.AddMemoryPressure(_size);
    }

    /// <summary>A forgotten face: the library's own objects end by themselves, but its cache would hold on to them.</summary>
    ~FontFace() => GiveBack();

    public string FamilyName => _typeface.FamilyName;

    /// <summary>Opens a font in memory; none when the bytes are no font.</summary>
    /// <param name="index">The face of a collection.</param>
    public static FontFace? Open(byte[] data, int index)
    {
        var file = Keep(data);
        return SKTypeface.FromData(file, index) is { } typeface ? new FontFace(typeface, file) : null;
    }

    public static FontFace? Open(string path) =>
        SKTypeface.FromFile(path) is { } typeface ? new FontFace(typeface, null) : null;

    /// <summary>The glyph's number in the face, 0 when it has none. All sizes have the same.</summary>
    public ushort GlyphOf(int codePoint) => FontOf(1, FontStyle.Normal).GetGlyph(codePoint);

    /// <summary>Whole pixels from one letter to the next.</summary>
    public int GetAdvance(ushort glyph, int size, FontStyle style)
    {
        Span<ushort> glyphs = [glyph];
        Span<float> widths = stackalloc float[1];
        var font = FontOf(size, style);
        font.GetGlyphWidths(glyphs, widths, default, _paint);

        // Letters that are made bold grow into their neighbours.
        return (int)MathF.Round(widths[0] + (font.Embolden ? size * BoldGrowth : 0));
    }

    public FontMetrics GetMetrics(int size)
    {
        var metrics = FontOf(size, FontStyle.Normal).Metrics;
        return new FontMetrics(
            (int)MathF.Ceiling(-metrics.Ascent), (int)MathF.Ceiling(metrics.Descent), (int)MathF.Round(metrics.Leading));
    }

    /// <summary>Draws a glyph; its ink box counts from the start of the baseline, y up.</summary>
    /// <returns>One byte a pixel, the top row first; none for a glyph without ink.</returns>
    public GlyphImage? Draw(ushort glyph, int size, FontStyle style)
    {
        var font = FontOf(size, style);
        Span<ushort> glyphs = [glyph];
        Span<float> widths = stackalloc float[1];
        Span<SKRect> bounds = stackalloc SKRect[1];
        font.GetGlyphWidths(glyphs, widths, bounds, _paint);
        if (bounds[0].IsEmpty)
            return null;

        var left = (int)MathF.Floor(bounds[0].Left) - 1;
        var top = (int)MathF.Floor(bounds[0].Top) - 1;
        var width = (int)MathF.Ceiling(bounds[0].Right) + 1 - left;
        var height = (int)MathF.Ceiling(bounds[0].Bottom) + 1 - top;

        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Alpha8, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        using var builder = new SKTextBlobBuilder();
        builder.AddRun(glyphs, font, SKPoint.Empty);
        using var blob = builder.Build();
        canvas.DrawText(blob, -left, -top, _paint);
        canvas.Flush();

        var pixels = new byte[width * height];
        var source = bitmap.GetPixelSpan();
        for (var row = 0; row < height; row++)
            source.Slice(row * bitmap.RowBytes, width).CopyTo(pixels.AsSpan(row * width));
        return new GlyphImage(left, -top - height, width, height, pixels);
    }

    public void Dispose()
    {
        if (_isDisposed)
            return;

        _isDisposed = true;
        foreach (var font in _fonts.Values)
            font.Dispose();
        _fonts.Clear();
        _paint.Dispose();
        _typeface.Dispose();
        GiveBack();
        GC.SuppressFinalize(this);
    }

    private void GiveBack()
    {
        SKGraphics.PurgeFontCache();
        if (_size > 0)
            GC.RemoveMemoryPressure(_size);
    }

    /// <summary>The library's copy of a file: one for all faces that are open.</summary>
    private static SKData Keep(byte[] data)
    {
        lock (s_files)
        {
            s_files.RemoveAll(static known => !known.TryGetTarget(out _));
            foreach (var known in s_files)
            {
                if (known.TryGetTarget(out var file) && Holds(file, data))
                    return file;
            }

            var copy = SKData.CreateCopy(data);
            s_files.Add(new WeakReference<SKData>(copy));
            return copy;
        }
    }

    private static bool Holds(SKData file, byte[] data)
    {
        var isEqual = file.AsSpan().SequenceEqual(data);
        GC.KeepAlive(file);
        return isEqual;
    }

    private SKFont FontOf(int size, FontStyle style)
    {
        // The library would end the program.
        ObjectDisposedException.ThrowIf(_isDisposed, this);
        if (!_fonts.TryGetValue((size, style), out var font))
        {
            font = new SKFont(_typeface, size)
            {
                Edging = SKFontEdging.Antialias,
                Hinting = SKFontHinting.Slight,
                Subpixel = false,
                Embolden = (style & FontStyle.Bold) != 0 && !_typeface.IsBold,
                SkewX = (style & FontStyle.Italic) != 0 && !_typeface.IsItalic ? Slant : 0,
            };
            _fonts.Add((size, style), font);
        }

        return font;
    }
}
