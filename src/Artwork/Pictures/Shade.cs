using SkiaSharp;

namespace Artwork;

/// <summary>A gradient that gets darker towards the bottom, as a background for text.</summary>
internal sealed class Shade : Drawing
{
    public SKColor Color { get; set; } = new(0x0A, 0x0F, 0x14, 225);

    protected override void Draw(SKCanvas canvas)
    {
        using var gradient = SKShader.CreateLinearGradient(new SKPoint(0, 0), new SKPoint(0, Height),
            [Color.WithAlpha(0), Color.WithAlpha((byte)(Color.Alpha * 0.7f)), Color], [0, 0.55f, 1], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = gradient };
        canvas.DrawRect(0, 0, Width, Height, paint);
    }
}
