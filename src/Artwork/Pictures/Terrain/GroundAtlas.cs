using SkiaSharp;

namespace Artwork;

/// <summary>An atlas with the ground textures of a season: 4 × 4 textures, each with 4 × 4 tiles.</summary>
/// <remarks>
/// Each type of ground has two textures, as the map's texture indices require. They are arranged row by row from the bottom, in the order
/// of <see cref="Ground"/>. Atlas.glsl defines the same layout for shaders.
/// </remarks>
internal sealed class GroundAtlas : Drawing
{
    private const int TexturesPerSide = 4;

    public GroundAtlas() => Width = Height = 2048;

    public Season Season { get; set; }

    protected override bool IsOpaque => true;

    protected override void Draw(SKCanvas canvas)
    {
        var size = Width / TexturesPerSide;
        for (var i = 0; i < TexturesPerSide * TexturesPerSide; i++)
        {
            using var painting = GroundPainter.Paint((Ground)(i / 2), Season, isSecondTexture: i % 2 != 0, size);
            canvas.DrawBitmap(painting.Bitmap, i % TexturesPerSide * size, (TexturesPerSide - 1 - i / TexturesPerSide) * size, SKSamplingOptions.Default);
        }
    }
}
