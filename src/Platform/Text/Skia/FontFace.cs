using SkiaSharp;

namespace Platform;

/// <summary>Measures and rasterizes the glyphs of one face of a font file. The only text class that calls the drawing library.</summary>
internal sealed class FontFace : IDisposable
{
    /// <summary>Skew of synthetic italics, for faces without an italic style.</summary>
    private const float ItalicSkew = -0.2f;

    private const float SyntheticBoldWidening = 0.04f;

    /// <summary>Files of open faces. Faces of the same file share one copy, since games often use a font under several names.</summary>
    private static readonly List<WeakReference<SKData>> s_sharedFontFiles = [];

    private readonly SKTypeface _typeface;

    /// <summary>Referenced so that other faces of the same file can share it.</summary>
    private readonly SKData? _file;
    private readonly Dictionary<(int Size, FontStyle Style), SKFont> _fonts = [];
    private readonly SKPaint _paint = new() { Color = SKColors.White, IsAntialias = true };

    /// <summary>Unmanaged memory for the file, in bytes.</summary>
    private readonly long _fileSize;
    private bool _isDisposed;

    private FontFace(SKTypeface typeface, SKData? file)
    {
        _typeface = typeface;
        _file = file;
        _fileSize = file?.Size ?? 0;
        if (_fileSize > 0)
            GC.AddMemoryPressure(_fileSize);
    }

    /// <summary>For faces that weren't disposed. The library's objects have finalizers, but its font cache would keep them alive.</summary>
    ~FontFace() => ReleaseMemory();

    public string FamilyName => _typeface.FamilyName;

    /// <summary>Opens a font from memory. Returns null if the data isn't a font.</summary>
    /// <param name="faceIndex">Index of the face in a font collection.</param>
    public static FontFace? Open(byte[] data, int faceIndex)
    {
        var file = GetSharedFile(data);
        return SKTypeface.FromData(file, faceIndex) is { } typeface ? new FontFace(typeface, file) : null;
    }

    public static FontFace? Open(string path) =>
        SKTypeface.FromFile(path) is { } typeface ? new FontFace(typeface, null) : null;

    /// <summary>Returns the glyph index of a character, which is the same for all sizes; 0 if the face lacks the character.</summary>
    public ushort GetGlyphIndex(int codePoint) => GetFont(1, FontStyle.Normal).GetGlyph(codePoint);

    /// <summary>Returns the distance to the next character, in whole pixels.</summary>
    public int GetAdvance(ushort glyphIndex, int size, FontStyle style)
    {
        Span<ushort> glyphs = [glyphIndex];
        Span<float> widths = stackalloc float[1];
        var font = GetFont(size, style);
        font.GetGlyphWidths(glyphs, widths, default, _paint);

        // Synthetic bold makes glyphs wider.
        return (int)MathF.Round(widths[0] + (font.Embolden ? size * SyntheticBoldWidening : 0));
    }

    public FontMetrics GetMetrics(int size)
    {
        var metrics = GetFont(size, FontStyle.Normal).Metrics;
        return new FontMetrics(
            (int)MathF.Ceiling(-metrics.Ascent), (int)MathF.Ceiling(metrics.Descent), (int)MathF.Round(metrics.Leading));
    }

    /// <summary>Rasterizes a glyph. Its bounds are relative to the start of the baseline, with y up.</summary>
    /// <returns>One byte per pixel, starting with the top row; null if the glyph is invisible, such as a space.</returns>
    public GlyphImage? Rasterize(ushort glyphIndex, int size, FontStyle style)
    {
        var font = GetFont(size, style);
        Span<ushort> glyphs = [glyphIndex];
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
        ReleaseMemory();
        GC.SuppressFinalize(this);
    }

    private void ReleaseMemory()
    {
        SKGraphics.PurgeFontCache();
        if (_fileSize > 0)
            GC.RemoveMemoryPressure(_fileSize);
    }

    /// <summary>Returns the library's copy of a font file, which all open faces share.</summary>
    private static SKData GetSharedFile(byte[] data)
    {
        lock (s_sharedFontFiles)
        {
            s_sharedFontFiles.RemoveAll(static reference => !reference.TryGetTarget(out _));
            foreach (var reference in s_sharedFontFiles)
            {
                if (reference.TryGetTarget(out var file) && HasSameContent(file, data))
                    return file;
            }

            var copy = SKData.CreateCopy(data);
            s_sharedFontFiles.Add(new WeakReference<SKData>(copy));
            return copy;
        }
    }

    private static bool HasSameContent(SKData file, byte[] data)
    {
        var isEqual = file.AsSpan().SequenceEqual(data);
        GC.KeepAlive(file);
        return isEqual;
    }

    private SKFont GetFont(int size, FontStyle style)
    {
        // With a disposed typeface, the drawing library would crash the process.
        ObjectDisposedException.ThrowIf(_isDisposed, this);
        if (!_fonts.TryGetValue((size, style), out var font))
        {
            font = new SKFont(_typeface, size)
            {
                Edging = SKFontEdging.Antialias,
                Hinting = SKFontHinting.Slight,
                Subpixel = false,
                Embolden = (style & FontStyle.Bold) != 0 && !_typeface.IsBold,
                SkewX = (style & FontStyle.Italic) != 0 && !_typeface.IsItalic ? ItalicSkew : 0,
            };
            _fonts.Add((size, style), font);
        }

        return font;
    }
}

/// <summary>A rasterized glyph: its bounds from the start of the baseline, and one byte per pixel, starting with the top row.</summary>
internal sealed record GlyphImage(int Left, int Bottom, int Width, int Height, byte[] Pixels);
