using SkiaSharp;

namespace Artwork;

/// <summary>A soft white spot, for dust and smoke.</summary>
internal sealed class Puff : Drawing
{
    protected override void Draw(SKCanvas canvas)
    {
        var center = new SKPoint(Width / 2f, Height / 2f);
        using var light = SKShader.CreateRadialGradient(
            center, Width / 2f, [SKColors.White, SKColors.White.WithAlpha(150), SKColors.White.WithAlpha(0)], [0, 0.45f, 1], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = light };
        canvas.DrawRect(0, 0, Width, Height, paint);
    }
}
