namespace Artwork;

/// <summary>In the order in which the game numbers them.</summary>
internal enum Season
{
    Spring,
    Summer,
    Autumn,
    Winter,
}
