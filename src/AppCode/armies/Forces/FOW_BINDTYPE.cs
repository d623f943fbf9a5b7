namespace GameEngine.CharaSLG;

/// <summary>What an army has to do with the fog of war.</summary>
public enum FOW_BINDTYPE
{
    None = 0,

    /// <summary>It lifts the fog around itself.</summary>
    Viewer = 1,

    /// <summary>It is shown only where the fog is open.</summary>
    Hider = 2,
}
