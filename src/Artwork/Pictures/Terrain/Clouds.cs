using SkiaSharp;

namespace Artwork;

/// <summary>Tileable noise patterns for shaders, with a different pattern in each color channel.</summary>
internal sealed class Clouds : Drawing
{
    private const int NoiseCellsPerSide = 4;

    /// <summary>The patterns of the red, green and blue channels.</summary>
    public Pattern[] Patterns { get; set; } = [Pattern.Soft, Pattern.Soft, Pattern.Soft];

    protected override void Draw(SKCanvas canvas)
    {
        var values = Patterns.Select((pattern, i) => Paint(pattern, (uint)i + 1)).ToArray();
        using var bitmap = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        for (var i = 0; i < Width * Height; i++)
            bitmap.SetPixel(i % Width, i / Width, ColorMath.ToColor(new Vector3(values[0][i], values[1][i], values[2][i])));
        canvas.DrawBitmap(bitmap, 0, 0, SKSamplingOptions.Default);
    }

    /// <summary>Returns values from 0 to 1, row by row.</summary>
    private float[] Paint(Pattern pattern, uint seed)
    {
        if (pattern == Pattern.Leaves)
            return PaintLeaves((int)seed);

        var values = new float[Width * Height];
        var noise = new TileableNoise(seed);
        Parallel.For(0, values.Length, i =>
        {
            var (u, v) = (i % Width / (float)Width, i / Width / (float)Height);
            values[i] = pattern == Pattern.Soft
                ? 0.5f + 0.7f * noise.SampleFractal(u, v, NoiseCellsPerSide, 5)
                : noise.SampleRidged(u, v, NoiseCellsPerSide, 6);
        });
        return values;
    }

    /// <summary>Paints brush strokes that get lighter towards the top layer.</summary>
    private float[] PaintLeaves(int seed)
    {
        const int dabs = 900;
        using var canvas = new TileableCanvas(Width, seed);
        canvas.Fill(static (_, _) => new Vector3(0.16f));
        for (var i = 0; i < dabs; i++)
        {
            var tone = (byte)(255 * Math.Clamp(0.2f + 0.7f * i / dabs + canvas.Random(-0.14f, 0.14f), 0, 1));
            canvas.DrawOval(canvas.GetRandomPosition(), canvas.Random(4, 9), canvas.Random(3, 6), canvas.Random(0, 180),
                new SKColor(tone, tone, tone, 235));
        }

        return [.. canvas.Bitmap.Pixels.Select(static pixel => pixel.Red / 255f)];
    }

    internal enum Pattern
    {
        Soft,

        /// <summary>Sharp lines, as in broken rock.</summary>
        Crests,
        Leaves,
    }
}
