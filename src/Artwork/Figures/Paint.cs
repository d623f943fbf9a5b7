namespace Artwork;

/// <summary>The colors of figures. Each one is a column in the palette texture.</summary>
internal enum Paint
{
    /// <summary>The army's color, which is recognizable from a distance.</summary>
    Cloth,
    DarkCloth,
    Crest,
    Skin,
    Hair,
    Leather,
    Steel,
    DarkSteel,
    Brass,
    Wood,
    Linen,
    Boots,
    Fur,
    DarkFur,
    Hay,
    Black,
}
