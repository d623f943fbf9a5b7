using SkiaSharp;

namespace Artwork;

/// <summary>The ground textures of a season: 16 × 16 tiles, which form 4 × 4 paintings.</summary>
/// <remarks>
/// Each type of ground has two paintings, as the map's texture indices require: row by row from the bottom, in the order of <see
/// cref="Ground"/>. For shaders the layout is defined in Atlas.glsl.
/// </remarks>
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
