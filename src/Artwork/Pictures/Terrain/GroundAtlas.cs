using SkiaSharp;

namespace Artwork;

/// <summary>
/// The ground of a season: 16 by 16 tiles, which make up 4 by 4 paintings. Each kind has two, where the
/// map's texture numbers lead to.
/// </summary>
internal sealed class GroundAtlas : Drawing
{
    private const int Side = 4;

    /// <summary>Column, counted from the left, and row, counted from below, in paintings.</summary>
    private static readonly (Ground Ground, bool Second, int Column, int Row)[] s_places =
    [
        (Ground.Meadow, false, 0, 0), (Ground.Meadow, true, 1, 0), (Ground.Earth, false, 2, 0), (Ground.Earth, true, 3, 0),
        (Ground.Water, false, 0, 1), (Ground.Water, true, 1, 1), (Ground.Sand, false, 2, 1), (Ground.Sand, true, 3, 1),
        (Ground.Snow, false, 0, 2), (Ground.Snow, true, 1, 2), (Ground.Woods, false, 2, 2), (Ground.Woods, true, 3, 2),
        (Ground.Rock, false, 0, 3), (Ground.Rock, true, 1, 3), (Ground.Heath, false, 2, 3), (Ground.Heath, true, 3, 3),
    ];

    public GroundAtlas() => Width = Height = 2048;

    public Season Season { get; set; }

    protected override bool IsOpaque => true;

    protected override void Draw(SKCanvas canvas)
    {
        var size = Width / Side;
        foreach (var (ground, isSecond, column, row) in s_places)
        {
            using var painting = GroundPainter.Paint(ground, Season, isSecond, size);
            canvas.DrawBitmap(painting.Bitmap, column * size, (Side - 1 - row) * size, SKSamplingOptions.Default);
        }
    }
}
