namespace Artwork;

/// <summary>
/// The types of ground. A texture index of the map is type × 32 + the corners of the map square that the type covers. It is a byte, so
/// there can't be more than these eight types.
/// </summary>
/// <remarks>
/// The corners are bits: 1 is at the square's own row and column, 2 at the next column, 4 at the next row, and 8 at both. The lowest
/// type at the corners, by <see cref="GroundOrder"/>, fills the square. Each higher type adds a layer, which covers the corners with
/// this type or a higher one. So borders are soft, and four layers are always enough. A second layer of water on top of the first
/// marks the deep sea.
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
