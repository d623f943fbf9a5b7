namespace GameEngine.SceneNS;

/// <summary>Switches with which scripts change how the territory is drawn. A switch is on if its value is greater than 0.</summary>
public enum HexShowLuaControlCase
{
    /// <summary>Reads the cells again when the material of the fills is loaded.</summary>
    OnMatLoaded_Normal,

    /// <summary>Reads the cells again when the material of the borders is loaded.</summary>
    OnMatLoaded_Normal_Border,

    /// <summary>Reads the cells again when the territory is shown.</summary>
    SetVisible,

    /// <summary>Reads the cells again for every redraw.</summary>
    NormalAlwaysForce,

    /// <summary>Keeps the shapes if neither the visible area nor any cell has changed.</summary>
    CheckHexDirty,

    /// <summary>Draws borders with the old logic. All overlays are then redrawn even if only one of them needs it.</summary>
    OldLogic,
}
