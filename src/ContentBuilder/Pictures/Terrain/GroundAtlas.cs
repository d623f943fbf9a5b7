using SkiaSharp;

namespace ContentBuilder;

/// <summary>
/// The ground of a season: 16 by 16 tiles, which make up 4 by 4 paintings. The map's texture numbers lead to them: those of a
/// kind to its two paintings, and the number that fills a square to a copy of the first.
/// </summary>
internal sealed class GroundAtlas : Drawing
{
    private const int Side = 4;

    /// <summary>Column, counted from the left, and row, counted from below, in paintings.</summary>
    private static readonly (Ground Ground, bool Second, int Column, int Row)[] s_places =
    [
        (Ground.Meadow, false, 0, 0), (Ground.Meadow, true, 1, 0), (Ground.Earth, false, 2, 0), (Ground.Earth, true, 3, 0),
        (Ground.Water, false, 0, 1), (Ground.Water, true, 1, 1), (Ground.Sand, false, 2, 1), (Ground.Sand, true, 3, 1),
        (Ground.Snow, false, 0, 2), (Ground.Snow, true, 1, 2), (Ground.Meadow, false, 2, 2), (Ground.Water, false, 3, 2),
        (Ground.Rock, false, 0, 3), (Ground.Rock, true, 1, 3), (Ground.Snow, false, 2, 3), (Ground.Earth, false, 3, 3),
    ];

    public GroundAtlas() => Width = Height = 2048;

    public Season Season { get; set; }

    protected override bool IsOpaque => true;

    protected override void Draw(SKCanvas canvas)
    {
        var size = Width / Side;
        foreach (var kind in s_places.GroupBy(static place => (place.Ground, place.Second)))
        {
            using var painting = GroundPainter.Paint(kind.Key.Ground, Season, kind.Key.Second, size);
            foreach (var place in kind)
                canvas.DrawBitmap(painting.Bitmap, place.Column * size, (Side - 1 - place.Row) * size);
        }
    }
}
