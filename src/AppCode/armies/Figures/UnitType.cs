namespace GameEngine.CharaSLG;

/// <summary>Figures by how they are drawn; soldiers and generals may have the same number.</summary>
public enum UnitType
{
    Unit = 0,
    General = 1,

    /// <summary>Drawn with all others of its model at once.</summary>
    UnitInst = 2,
    GeneralInst = 3,
}
