/*
 * Paints a pole, then a cloth flying to the left of it as narrow vertical strips, each with its
 * own brightness. Shading and shape both use GetWavePhase, so light and folds stay aligned. Within
 * a strip, later bands cover earlier ones, so the cloth comes before trim and emblem.
 */
using SkiaSharp;

namespace Artwork;

/// <summary>A banner on a pole, waving in the wind.</summary>
internal static class Banner
{
    private const int StripCount = 240;

    public static void Draw(SKCanvas canvas, SKPoint poleTop, float clothLength, SKColor clothColor, SKColor trimColor)
    {
        using var paint = new SKPaint { IsAntialias = true };
        DrawPole(canvas, poleTop, clothLength, paint);
        for (var strip = 0; strip < StripCount; strip++)
        {
            var t = strip / (float)StripCount;
            var light = 0.72f + 0.34f * MathF.Cos(GetWavePhase(t) + 0.9f) - 0.1f * t;
            Band(ColorMath.ToVector(clothColor) * light, 0, 1);
            Band(ColorMath.ToVector(trimColor) * light, 0.05f, 0.1f);
            Band(ColorMath.ToVector(trimColor) * light, 0.9f, 0.95f);

            // The emblem: the two slopes of a mountain.
            var slope = MathF.Abs(t - 0.4f) / 0.17f;
            if (slope < 1)
                Band(ColorMath.ToVector(trimColor) * light, 0.3f + slope * 0.42f, Math.Min(0.78f, 0.44f + slope * 0.42f));

            void Band(Vector3 color, float from, float to)
            {
                // Slightly wider than the strip, to avoid gaps.
                var next = t + 1.4f / StripCount;
                using var path = PolygonPath.Create([PointOf(t, from), PointOf(next, from), PointOf(next, to), PointOf(t, to)]);
                paint.Color = ColorMath.ToColor(color);
                canvas.DrawPath(path, paint);
            }
        }

        SKPoint PointOf(float t, float down) => new(
            poleTop.X - t * clothLength,
            poleTop.Y + (MathF.Sin(GetWavePhase(t)) * 0.045f * t + 0.06f * t + down * (0.58f - 0.08f * t)) * clothLength);
    }

    /// <summary>The phase of the cloth's wave; t is 0 at the pole and 1 at the free end.</summary>
    private static float GetWavePhase(float t) => t * 9 - 0.6f;

    private static void DrawPole(SKCanvas canvas, SKPoint poleTop, float clothLength, SKPaint paint)
    {
        paint.Color = new SKColor(0x18, 0x14, 0x12);
        canvas.DrawRect(poleTop.X - clothLength * 0.014f, poleTop.Y - clothLength * 0.08f, clothLength * 0.036f, clothLength * 2.1f, paint);
        paint.Color = new SKColor(0xC9, 0xA4, 0x5E);
        // Centered on the pole, whose middle is 0.004 right of poleTop, and covers its upper end.
        canvas.DrawCircle(poleTop.X + clothLength * 0.004f, poleTop.Y - clothLength * 0.1f, clothLength * 0.035f, paint);
    }
}
