namespace Artwork.Maps;

/// <summary>
/// A type of mountain, which covers everything that is closer to its ridge than half its width. Lengths are in map squares.
/// </summary>
/// <param name="Angle">The direction of the ridge in radians, counterclockwise from east.</param>
internal sealed record MountainKind(byte Id, float Length, float Width, float Angle = 0)
{
    public const int Hill = 1, WideHill = 2, Mountain = 3, HighMountain = 4, Crag = 5, Massif = 6, FirstRidge = 7;
    public const int Table = 11, HighTable = 12, TableRidge = 13, Dune = 14, LongDune = 15, SteepTable = 16, Pillar = 17;

    /// <summary>Added to the id of a type for its second shape. Hills only have one shape.</summary>
    public const int SecondShapeOffset = 15;

    /// <summary>The number of ridge directions: east, northeast, north and northwest.</summary>
    public const int RidgeDirectionCount = 4;

    public static readonly MountainKind[] All =
    [
        new(0, 0, 0),
        new(Hill, 4.2f, 3.2f, 0.4f), new(WideHill, 6.2f, 4.4f, 2.7f),
        new(Mountain, 5.6f, 4.6f), new(HighMountain, 7, 5.6f), new(Crag, 3.4f, 2.6f), new(Massif, 9, 7.4f),
        .. Enumerable.Range(0, RidgeDirectionCount).Select(static i => new MountainKind((byte)(FirstRidge + i), 8, 3.8f, MathF.PI / RidgeDirectionCount * i)),
        new(Table, 5.2f, 3.4f, 2.9f), new(HighTable, 7, 5, 2.7f), new(TableRidge, 8.6f, 4.4f, 0.3f),
        new(Dune, 5.8f, 3, 0.35f), new(LongDune, 8, 3.4f, 0.5f),
        new(SteepTable, 7.4f, 3.8f, 1.9f), new(Pillar, 3.2f, 2.6f, 1.1f),
    ];

    /// <summary>One end of the ridge, relative to the center. The other end is on the opposite side.</summary>
    public Vector2 RidgeEndOffset => new Vector2(MathF.Cos(Angle), MathF.Sin(Angle)) * (Length - Width) / 2;

    /// <summary>The distance from a position to the foot of a mountain; negative on the mountain.</summary>
    public float DistanceTo(Vector2 center, Vector2 position) => GetDistanceToRidge(center, position) - Width / 2;

    public float GetDistanceToRidge(Vector2 center, Vector2 position)
    {
        var (ridge, offset) = (RidgeEndOffset, position - center);
        var t = ridge == Vector2.Zero ? 0 : Math.Clamp(Vector2.Dot(offset, ridge) / ridge.LengthSquared(), -1, 1);
        return Vector2.Distance(offset, ridge * t);
    }
}
