using SkiaSharp;

namespace Artwork;

/// <summary>
/// The ground of a season: 16 by 16 tiles, which make up 4 by 4 paintings. Each kind has two, where the map's texture numbers lead to:
/// row by row from below, in the order of <see cref="Ground"/>. Atlas.glsl tells it to all shaders.
/// </summary>
internal sealed class GroundAtlas : Drawing
{
    private const int Side = 4;

    public GroundAtlas() => Width = Height = 2048;

    public Season Season { get; set; }

    protected override bool IsOpaque => true;

    protected override void Draw(SKCanvas canvas)
    {
        var size = Width / Side;
        for (var i = 0; i < Side * Side; i++)
        {
            using var painting = GroundPainter.Paint((Ground)(i / 2), Season, second: i % 2 != 0, size);
            canvas.DrawBitmap(painting.Bitmap, i % Side * size, (Side - 1 - i / Side) * size, SKSamplingOptions.Default);
        }
    }
}
