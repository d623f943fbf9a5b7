namespace Artwork.Maps;

/// <summary>A mountain or a group of trees.</summary>
/// <param name="Path">1 for mountains, 2 for trees.</param>
/// <param name="Place">The middle, in squares.</param>
internal readonly record struct Piece(byte Path, byte Kind, Vector2 Place)
{
    /// <summary>Whether it has the second shape of its kind, since a neighbour has the first.</summary>
    public bool HasSecondShape { get; init; }
}
