using SkiaSharp;

namespace Artwork;

/// <summary>
/// Normal and light maps of all mountains, which have more detail than the meshes. Each shape of a mountain has its own square,
/// counted from the lower left.
/// </summary>
/// <remarks>Red and green are the normal's x and z components, and blue is the light that reaches the ground.</remarks>
internal sealed class MountainRelief : Drawing
{
    private const int SquaresPerSide = 6;

    protected override void Draw(SKCanvas canvas)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Opaque));
        var (size, pixels) = (Width / SquaresPerSide, new SKColor[Width * Height]);
        Array.Fill(pixels, new SKColor(128, 128, 255));
        Parallel.ForEach(Mountains.HeightFields, (kind, _, index) =>
        {
            for (var i = 0; i < size * size; i++)
            {
                var (x, y) = (i % size, i / size);
                var position = (new Vector2(x + 0.5f, y + 0.5f) / size - new Vector2(0.5f)) * kind.Length;
                var normal = kind.Shape.GetNormal(position);
                pixels[(Height - 1 - (int)index / SquaresPerSide * size - y) * Width + (int)index % SquaresPerSide * size + x] =
                    ColorMath.ToColor(new Vector3(0.5f + normal.X / 2, 0.5f + normal.Z / 2, kind.Shape.GetLight(position)));
            }
        });
        bitmap.Pixels = pixels;
        canvas.DrawBitmap(bitmap, 0, 0, SKSamplingOptions.Default);
    }
}
