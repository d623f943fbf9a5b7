namespace GameEngine.CharaSLG;

/// <summary>The type of a unit and how it is drawn. Units of different types can have the same ID.</summary>
public enum UnitType
{
    Unit = 0,
    General = 1,

    /// <summary>Drawn with instancing, together with all other units of the same model.</summary>
    UnitInst = 2,
    GeneralInst = 3,
}
