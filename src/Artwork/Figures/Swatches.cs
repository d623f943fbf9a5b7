using SkiaSharp;

namespace Artwork;

/// <summary>The colors of a figure that doesn't belong to an army, one for each <see cref="Paint"/>.</summary>
internal sealed class Swatches : Drawing
{
    public required string[] Colors { get; set; }

    protected override void Draw(SKCanvas canvas)
    {
        using var paint = new SKPaint();
        for (var i = 0; i < Colors.Length; i++)
        {
            paint.Color = SKColor.Parse(Colors[i]);
            canvas.DrawRect(i * Width / (float)Colors.Length, 0, Width / (float)Colors.Length, Height, paint);
        }
    }
}
