namespace Artwork;

/// <summary>The kinds of ground from low to high: each covers those before it.</summary>
internal static class GroundOrder
{
    public static readonly Ground[] All =
        [Ground.Sand, Ground.Earth, Ground.Heath, Ground.Meadow, Ground.Woods, Ground.Rock, Ground.Snow, Ground.Water];
}
