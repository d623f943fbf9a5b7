/*
 * Joins letter shapes into one path and paints it in layers: a blurred shadow, a dark rim, then a
 * gold fill. CreateWordPath also reports the word's width, from which Draw derives the scale and
 * DrawOrnament the length of its line. After the canvas is scaled, coordinates are in letter
 * units, with the letters about 100 high. A single paint passes through all layers, so each step
 * must reset what the one before left behind.
 */
using SkiaSharp;

namespace Artwork;

/// <summary>The name of the game in golden letters.</summary>
internal sealed class Logo : Drawing
{
    private const float LetterHeight = 100;
    private const float LetterSpacing = 16;

    /// <summary>
    /// Widths exclude the spacing. Each path starts near x = 0, because CreateWordPath moves it
    /// into place.
    /// </summary>
    private static readonly (float Width, string Path)[] s_letters =
    [
        (92, "M2 0 H36 V4 H29 L53 74 L74 4 H64 V0 H92 V4 H83 L52 102 H46 L12 4 H2 Z"),
        (94, "M47 -2 A46 52 0 1 0 47 102 A46 52 0 1 0 47 -2 Z M47 3 A28 47 0 1 1 47 97 A28 47 0 1 1 47 3 Z"),
        (90, "M2 0 H50 C72 0 83 10 83 27 C83 42 73 50 60 53 L80 91 C82 95 85 96 91 96 V100 H69 L44 54 H29 V96 H39 V100 H2 V96 H12 V4 H2 Z M29 5 V49 H46 C59 49 65 41 65 27 C65 13 59 5 46 5 Z"),
        (96, "M2 0 H39 V4 H29 V47 H67 V4 H57 V0 H94 V4 H84 V96 H94 V100 H57 V96 H67 V53 H29 V96 H39 V100 H2 V96 H12 V4 H2 Z"),
        (96, "M46 -2 H52 L87 96 H96 V100 H58 V96 H68 L60 73 H28 L20 96 H31 V100 H1 V96 H11 Z M44 24 L30 67 H58 Z"),
        (74, "M2 0 H40 V4 H29 V94 H50 C62 94 67 87 69 76 H73 L71 100 H2 V96 H12 V4 H2 Z"),
    ];

    protected override void Draw(SKCanvas canvas)
    {
        using var word = CreateWordPath(out var length);
        // The tighter side decides. The height share of 0.62 leaves room for the ornament, which
        // reaches down to about 0.97 of the height.
        var scale = Math.Min(Width * 0.92f / length, Height * 0.62f / LetterHeight);
        // Must precede the scaling, since the offsets are in unscaled canvas units.
        canvas.Translate((Width - length * scale) / 2, Height * 0.12f);
        canvas.Scale(scale);

        using var paint = new SKPaint { IsAntialias = true };
        using (var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 9))
        {
            paint.MaskFilter = blur;
            paint.Color = new SKColor(0, 0, 0, 190);
            canvas.DrawPath(word, paint);
            paint.MaskFilter = null;
        }

        // Half of the stroke, 2.5 units, lies outside the letters and remains visible as a rim
        // after the gold fill.
        paint.Style = SKPaintStyle.StrokeAndFill;
        paint.StrokeWidth = 5;
        paint.StrokeJoin = SKStrokeJoin.Round;
        paint.Color = new SKColor(0x1A, 0x14, 0x0E);
        canvas.DrawPath(word, paint);

        using var gold = SKShader.CreateLinearGradient(new SKPoint(0, 0), new SKPoint(0, LetterHeight),
            [new SKColor(0xFF, 0xF2, 0xCE), new SKColor(0xE5, 0xC0, 0x78), new SKColor(0x9A, 0x6F, 0x36), new SKColor(0xD8, 0xAE, 0x66)],
            [0, 0.42f, 0.56f, 1], SKShaderTileMode.Clamp);
        paint.Style = SKPaintStyle.Fill;
        paint.Shader = gold;
        canvas.DrawPath(word, paint);
        DrawOrnament(canvas, length, paint);
    }

    private static SKPath CreateWordPath(out float wordWidth)
    {
        // Even-odd filling leaves the inner contours open as holes, whatever their direction.
        using var word = new SKPathBuilder { FillType = SKPathFillType.EvenOdd };
        // Starts one spacing below zero, so the first letter lands at 0 and no space trails the
        // last. The six widths total 542, plus 5 * 16 makes 622.
        wordWidth = -LetterSpacing;
        foreach (var (width, path) in s_letters)
        {
            using var letter = SKPath.ParseSvgPathData(path);
            word.AddPath(letter, wordWidth + LetterSpacing, 0);
            wordWidth += width + LetterSpacing;
        }

        return word.Detach();
    }

    /// <summary>A line below the name, which gets thinner on both sides of a diamond.</summary>
    private static void DrawOrnament(SKCanvas canvas, float wordWidth, SKPaint paint)
    {
        var (centerX, y) = (wordWidth / 2, LetterHeight + 26);
        using var builder = new SKPathBuilder();
        builder.AddPoly([new(centerX - 9, y), new(centerX, y - 9), new(centerX + 9, y), new(centerX, y + 9)]);
        builder.AddPoly([new(centerX - 18, y - 1.6f), new(centerX - wordWidth * 0.42f, y), new(centerX - 18, y + 1.6f)]);
        builder.AddPoly([new(centerX + 18, y - 1.6f), new(centerX + wordWidth * 0.42f, y), new(centerX + 18, y + 1.6f)]);
        using var path = builder.Detach();
        // The caller's gold shader would otherwise override the colors set below.
        paint.Shader = null;
        paint.Style = SKPaintStyle.StrokeAndFill;
        paint.StrokeWidth = 3;
        paint.Color = new SKColor(0x1A, 0x14, 0x0E, 200);
        canvas.DrawPath(path, paint);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = new SKColor(0xF2, 0xD4, 0x94);
        canvas.DrawPath(path, paint);
    }
}
