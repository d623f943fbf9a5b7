namespace Artwork;

/// <summary>
/// The types of ground. A texture index of the map is type × 32 + value; it is a byte, so there can't be more than these eight types.
/// Value 15 fills a whole map square. Values 1 to 14 cover some of its corners: bit 1 is the corner at the lower row and column, 2 the one
/// at the next column, 4 at the next row, and 8 at both.
/// </summary>
/// <remarks>
/// The first layer of a square is the lowest type at its corners by <see cref="GroundOrder"/>, and fills it. Each further type adds a layer
/// that covers the corners with this type or a higher one. So borders are soft, and four layers are always enough. A second layer of water
/// on top of water marks the deep sea.
/// </remarks>
internal enum Ground
{
    Meadow = 0,
    Earth = 1,
    Water = 2,
    Sand = 3,
    Snow = 4,

    /// <summary>The forest floor.</summary>
    Woods = 5,
    Rock = 6,
    Heath = 7,
}
