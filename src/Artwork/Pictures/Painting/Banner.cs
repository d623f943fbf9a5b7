using SkiaSharp;

namespace Artwork;

/// <summary>A banner on a pole, waving in the wind.</summary>
internal static class Banner
{
    private const int Strips = 240;

    /// <param name="top">The upper end of the pole.</param>
    /// <param name="length">The length of the cloth.</param>
    public static void Draw(SKCanvas canvas, SKPoint top, float length, SKColor cloth, SKColor trim)
    {
        using var paint = new SKPaint { IsAntialias = true };
        DrawPole(canvas, top, length, paint);
        for (var strip = 0; strip < Strips; strip++)
        {
            var t = strip / (float)Strips;
            var light = 0.72f + 0.34f * MathF.Cos(Phase(t) + 0.9f) - 0.1f * t;
            Band(Tint.FromColor(cloth) * light, 0, 1);
            Band(Tint.FromColor(trim) * light, 0.05f, 0.1f);
            Band(Tint.FromColor(trim) * light, 0.9f, 0.95f);

            // The emblem: the two slopes of a mountain.
            var slope = MathF.Abs(t - 0.4f) / 0.17f;
            if (slope < 1)
                Band(Tint.FromColor(trim) * light, 0.3f + slope * 0.42f, Math.Min(0.78f, 0.44f + slope * 0.42f));

            void Band(Vector3 color, float from, float to)
            {
                // Slightly wider than the strip, to avoid gaps.
                var next = t + 1.4f / Strips;
                using var path = PolygonPath.Create([PointOf(t, from), PointOf(next, from), PointOf(next, to), PointOf(t, to)]);
                paint.Color = Tint.ToColor(color);
                canvas.DrawPath(path, paint);
            }
        }

        SKPoint PointOf(float t, float down) => new(
            top.X - t * length,
            top.Y + (MathF.Sin(Phase(t)) * 0.045f * t + 0.06f * t + down * (0.58f - 0.08f * t)) * length);
    }

    /// <summary>The phase of the cloth's wave; t is 0 at the pole and 1 at the free end.</summary>
    private static float Phase(float t) => t * 9 - 0.6f;

    private static void DrawPole(SKCanvas canvas, SKPoint top, float length, SKPaint paint)
    {
        paint.Color = new SKColor(0x18, 0x14, 0x12);
        canvas.DrawRect(top.X - length * 0.014f, top.Y - length * 0.08f, length * 0.036f, length * 2.1f, paint);
        paint.Color = new SKColor(0xC9, 0xA4, 0x5E);
        canvas.DrawCircle(top.X + length * 0.004f, top.Y - length * 0.1f, length * 0.035f, paint);
    }
}
