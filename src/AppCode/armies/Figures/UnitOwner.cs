namespace GameEngine.CharaSLG;

/// <summary>Which armies a figure belongs to: their numbers, and so the figures', may be the same.</summary>
internal enum UnitOwner
{
    Soldiers,
    Generals,
    Mixed,
    Builders,
}
