namespace Artwork;

/// <summary>
/// The kinds of ground, which are the types of the map's texture numbers (type × 32 + value). Value 15 fills a whole square.
/// Values 1 to 14 cover some of its corners: 1 that of the lower row and column, 2 the next column's, 4 the next row's, 8 both's.
/// A number is one byte, so these eight take all types.
/// </summary>
/// <remarks>
/// A square's first layer is the kind at its corners that is the lowest by <see cref="GroundOrder"/>, and fills it; each further kind adds
/// a layer for the corners of its own height or higher. So borders come out soft, and four layers always do. A second layer of water over
/// water is the deep sea.
/// </remarks>
internal enum Ground
{
    Meadow = 0,
    Earth = 1,
    Water = 2,
    Sand = 3,
    Snow = 4,

    /// <summary>The floor of woods.</summary>
    Woods = 5,
    Rock = 6,
    Heath = 7,
}
