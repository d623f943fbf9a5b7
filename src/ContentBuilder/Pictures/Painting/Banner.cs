/*
 * Draws a waving banner as narrow upright strips, each with its own light, so that flat pieces
 * look like folded cloth. Draw paints the pole first, then strip by strip the cloth, the trim and,
 * where it crosses the strip, the sign. EdgeOf carries points of the flat cloth into the picture,
 * and both it and the light use Phase, so the shading follows the folds.
 */
using SkiaSharp;

namespace ContentBuilder;

/// <summary>A banner in the wind on its pole.</summary>
internal static class Banner
{
    private const int Strips = 240;

    /// <param name="top">The pole's upper end.</param>
    /// <param name="size">The cloth's length.</param>
    public static void Draw(SKCanvas canvas, SKPoint top, float size, SKColor cloth, SKColor trim)
    {
        using var paint = new SKPaint { IsAntialias = true };
        DrawPole(canvas, top, size, paint);
        for (var strip = 0; strip < Strips; strip++)
        {
            // Each strip reaches 0.4 of a strip too far, and the next one paints over that.
            // Otherwise the smoothed edges would leave fine gaps.
            var (t, next) = (strip / (float)Strips, (strip + 1.4f) / Strips);
            var light = 0.72f + 0.34f * MathF.Cos(Phase(t) + 0.9f) - 0.1f * t;
            Fill(canvas, paint, Tint.Of(cloth) * light, EdgeOf(top, size, t, 0), EdgeOf(top, size, next, 0), EdgeOf(top, size, next, 1), EdgeOf(top, size, t, 1));
            foreach (var (from, to) in new[] { (0.05f, 0.1f), (0.9f, 0.95f) })
                Fill(canvas, paint, Tint.Of(trim) * light, EdgeOf(top, size, t, from), EdgeOf(top, size, next, from), EdgeOf(top, size, next, to), EdgeOf(top, size, t, to));

            // The sign: a mountain's two slopes.
            var slope = MathF.Abs(t - 0.4f) / 0.17f;
            // The slope is 0 at the peak, where t is 0.4, and 1 at the feet, 0.23 and 0.57. The
            // band covers 0.3 to 0.44 of the cloth's height at the peak and 0.72 to 0.78 at the
            // feet, where Min cuts it level.
            if (slope < 1)
            {
                var (from, to) = (0.3f + slope * 0.42f, Math.Min(0.78f, 0.44f + slope * 0.42f));
                Fill(canvas, paint, Tint.Of(trim) * light, EdgeOf(top, size, t, from), EdgeOf(top, size, next, from), EdgeOf(top, size, next, to), EdgeOf(top, size, t, to));
            }
        }
    }

    private static void DrawPole(SKCanvas canvas, SKPoint top, float size, SKPaint paint)
    {
        paint.Color = new SKColor(0x18, 0x14, 0x12);
        canvas.DrawRect(top.X - size * 0.014f, top.Y - size * 0.08f, size * 0.036f, size * 2.1f, paint);
        paint.Color = new SKColor(0xC9, 0xA4, 0x5E);
        canvas.DrawCircle(top.X + size * 0.004f, top.Y - size * 0.1f, size * 0.035f, paint);
    }

    private static float Phase(float t) => t * 9 - 0.6f;

    /// <summary>A point of the cloth, which flows to the left.</summary>
    /// <param name="t">0 at the pole, 1 at the free end.</param>
    /// <param name="down">0 at the upper edge, 1 at the lower.</param>
    private static SKPoint EdgeOf(SKPoint top, float size, float t, float down)
    {
        // Grows with t, so the cloth is still at the pole.
        var wave = MathF.Sin(Phase(t)) * 0.045f * t;
        var cut = 0.14f * (1 - MathF.Abs(down * 2 - 1)) * Tint.Step(0.75f, 1, t);
        return new SKPoint(top.X - (t - cut) * size, top.Y + (wave + 0.06f * t + down * (0.58f - 0.08f * t)) * size);
    }

    /// <summary>
    /// The corners must follow the outline, or the shape would cross itself.
    /// </summary>
    private static void Fill(SKCanvas canvas, SKPaint paint, Vector3 color, params SKPoint[] corners)
    {
        using var path = new SKPath();
        path.AddPoly(corners);
        paint.Color = Tint.ToColor(color);
        canvas.DrawPath(path, paint);
    }
}
