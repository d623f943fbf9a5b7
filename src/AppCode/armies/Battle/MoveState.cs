namespace GameEngine.FBattle;

/// <summary>The result of a fighter's last step.</summary>
[LuaVisible]
public enum MoveState
{
    MOVE_STATE_NORMAL = 0,

    /// <summary>The fighter waits, because the legion and the target are in opposite directions.</summary>
    MOVE_STATE_ANGLE = 1,

    /// <summary>The speed is 0.</summary>
    MOVE_STATE_UNMOVE = 2,

    /// <summary>The fighter is at the target.</summary>
    MOVE_STATE_POINT = 3,
    MOVE_STATE_NOPATH = 4,

    /// <summary>The fighter moved straight towards the target.</summary>
    MOVE_STATE_TOTARGET = 5,

    /// <summary>The fighter moved along the path to its legion.</summary>
    MOVE_STATE_TOLEGION = 6,

    /// <summary>The fighter is already at the next corner of the path to the target.</summary>
    MOVE_STATE_TOTARGET_POINT = 7,

    /// <summary>The fighter is already at its legion, or at the next corner of the path to it.</summary>
    MOVE_STATE_TOLEGION_POINT = 8,
}
