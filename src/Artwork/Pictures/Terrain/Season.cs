namespace Artwork;

/// <summary>The seasons, with the same values as in the game.</summary>
internal enum Season
{
    Spring,
    Summer,
    Autumn,
    Winter,
}
