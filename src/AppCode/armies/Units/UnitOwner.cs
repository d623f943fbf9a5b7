namespace GameEngine.CharaSLG;

/// <summary>The type of army that a unit belongs to. Armies of different types can have the same ID, and so can their units.</summary>
internal enum UnitOwner
{
    Soldiers,
    Generals,
    Mixed,
    Builders,
}
