namespace Artwork;

/// <summary>The values are those of the game.</summary>
internal enum Season
{
    Spring,
    Summer,
    Autumn,
    Winter,
}
