namespace Artwork.Maps;

/// <summary>The type of water at a corner of the map squares.</summary>
internal enum Water : byte
{
    None,
    Sea,
    Lake,
    River,
}
