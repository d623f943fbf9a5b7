namespace Artwork.Maps;

/// <summary>What covers a corner.</summary>
internal enum Water : byte
{
    None,
    Sea,
    Lake,
    River,
}
