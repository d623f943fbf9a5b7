namespace GameEngine.CharaSLG;

/// <summary>How an army interacts with the fog of war.</summary>
public enum FOW_BINDTYPE
{
    None = 0,

    /// <summary>Reveals the area around itself.</summary>
    Viewer = 1,

    /// <summary>Is hidden by the fog.</summary>
    Hider = 2,
}
