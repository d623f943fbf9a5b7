namespace Artwork.Maps;

/// <summary>A mountain or a group of trees on the map.</summary>
/// <param name="Category">1 for mountains, 2 for trees.</param>
/// <param name="Position">The center in map squares.</param>
internal readonly record struct MapObject(byte Category, byte Kind, Vector2 Position)
{
    /// <summary>Whether to use the second shape of this type, since a neighbor has the first one.</summary>
    public bool HasSecondShape { get; init; }
}
