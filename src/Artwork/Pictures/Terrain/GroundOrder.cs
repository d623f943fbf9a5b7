namespace Artwork;

/// <summary>The types of ground from low to high. Each one covers the previous ones.</summary>
internal static class GroundOrder
{
    public static readonly Ground[] All =
        [Ground.Sand, Ground.Earth, Ground.Heath, Ground.Meadow, Ground.Woods, Ground.Rock, Ground.Snow, Ground.Water];
}
