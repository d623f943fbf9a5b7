namespace GameEngine.SceneNS;

/// <summary>The switches by which scripts change how territory is drawn; one is on when it is greater than 0.</summary>
public enum HexShowLuaControlCase
{
    /// <summary>Looks at the cells anew when the fills' material arrives.</summary>
    OnMatLoaded_Normal,

    /// <summary>Looks at the cells anew when the borders' material arrives.</summary>
    OnMatLoaded_Normal_Border,

    /// <summary>Looks at the cells anew when territory is shown.</summary>
    SetVisible,

    /// <summary>Looks at the cells anew each time.</summary>
    NormalAlwaysForce,

    /// <summary>Keeps the pieces while neither the window nor a cell has changed.</summary>
    CheckHexDirty,

    /// <summary>Draws borders the older way. A frame then draws all overlays, also when one was asked for.</summary>
    OldLogic,
}
