namespace GameEngine.CharaSLG;

/// <summary>Armies of different types can have the same ID, and so can their units.</summary>
internal enum ArmyType
{
    Soldiers,
    Generals,
    Mixed,
    Builders,
}
