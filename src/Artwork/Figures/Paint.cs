namespace Artwork;

/// <summary>The colours of figures, each a column of their picture.</summary>
internal enum Paint
{
    /// <summary>The army's colour, seen from afar.</summary>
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
