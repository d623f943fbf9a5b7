/*
 * Computes each pixel from three noises with consecutive seeds, so two pictures whose seeds differ
 * by 1 share two noises, in other colours.
 */
using SkiaSharp;

namespace ContentBuilder;

/// <summary>Soft noise for shaders, another one in each colour. Opposite edges fit together.</summary>
internal sealed class Clouds : Drawing
{
    /// <summary>Waves across the picture.</summary>
    public int Waves { get; set; } = 4;

    public uint Seed { get; set; } = 1;

    protected override void Draw(SKCanvas canvas)
    {
        using var picture = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        ReadOnlySpan<RingNoise> noises = [new(Seed), new(Seed + 1), new(Seed + 2)];
        for (var y = 0; y < Height; y++)
        {
            for (var x = 0; x < Width; x++)
            {
                // Divides by the full width and height, so the last pixel stops short of 1 and
                // doesn't repeat the first one of the next copy.
                var (u, v) = ((float)x / Width, (float)y / Height);
                var tint = new Vector3(noises[0].Rough(u, v, Waves, 5), noises[1].Rough(u, v, Waves, 5), noises[2].Rough(u, v, Waves, 5));
                picture.SetPixel(x, y, Tint.ToColor(new Vector3(0.5f) + tint * 0.7f));
            }
        }

        canvas.DrawBitmap(picture, 0, 0);
    }
}
