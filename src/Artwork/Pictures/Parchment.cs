/*
 * Paints a sheet of paper pixel by pixel and draws it with a drop shadow. Draw fills a bitmap by
 * calling Paint with the center of each pixel, and Paint derives the color from the distance to
 * the nearest side, roughened by noise. Border is computed from Wear, so a wider worn edge also
 * widens the border.
 */
using SkiaSharp;

namespace Artwork;

/// <summary>Old paper with worn, dark edges. It can be sliced.</summary>
internal sealed class Parchment : Drawing
{
    private const float ShadowWidth = 5;

    public uint Seed { get; set; } = 1;

    public SKColor Paper { get; set; } = new(0xE6, 0xD7, 0xB4);

    public SKColor Stain { get; set; } = new(0x8A, 0x62, 0x36);

    /// <summary>The width of the worn edge in pixels.</summary>
    public float Wear { get; set; } = 16;

    public override float[] Border
    {
        get
        {
            // With the default Wear this is 16 + 5 + 4 = 25 pixels.
            var side = MathF.Ceiling(Wear + ShadowWidth + 4);
            return [side, side, side, side];
        }
    }

    protected override void Draw(SKCanvas canvas)
    {
        var noise = new Noise(Seed * 977);
        using var paper = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        for (var y = 0; y < Height; y++)
        {
            for (var x = 0; x < Width; x++)
                paper.SetPixel(x, y, Paint(noise, x + 0.5f, y + 0.5f));
        }

        using var image = SKImage.FromBitmap(paper);
        using var shadow = SKImageFilter.CreateDropShadow(0, 1.5f, ShadowWidth / 2.5f, ShadowWidth / 2.5f, new SKColor(0, 0, 0, 170));
        using var paint = new SKPaint { ImageFilter = shadow };
        canvas.DrawImage(image, 0, 0, SKSamplingOptions.Default, paint);
    }

    private SKColor Paint(Noise noise, float x, float y)
    {
        // The paper starts ShadowWidth pixels inside the picture, which leaves room for the
        // shadow.
        var edge = Math.Min(Math.Min(x, Width - x), Math.Min(y, Height - y)) - ShadowWidth;
        edge -= 1.5f + 1.5f * noise.SampleFractal(x * 0.09f, y * 0.09f, 3);
        var fibre = noise.SampleFractal(x * 0.05f, y * 0.21f, 4) * 0.05f + noise.Sample(x * 0.9f, y * 0.9f) * 0.015f;
        // Before the noise, the stain falls from 0.7 at the rim to 0.7 * e^-3, about 0.035, at
        // Wear pixels inside it.
        var worn = 0.7f * MathF.Exp(-Math.Max(0, edge) / Wear * 3) * (1 + 0.5f * noise.SampleFractal(x * 0.06f + 40, y * 0.06f, 3));
        return ColorMath.ToColor(Vector3.Lerp(ColorMath.ToVector(Paper), ColorMath.ToVector(Stain), worn) * (1 + fibre), edge + 0.5f);
    }
}
