namespace GameEngine.FBattle;

/// <summary>How the last step of a fighter went.</summary>
[LuaVisible]
public enum MoveState
{
    MOVE_STATE_NORMAL = 0,

    /// <summary>The target lies behind the legion.</summary>
    MOVE_STATE_ANGLE = 1,

    /// <summary>There is no speed.</summary>
    MOVE_STATE_UNMOVE = 2,

    /// <summary>He is at the target.</summary>
    MOVE_STATE_POINT = 3,
    MOVE_STATE_NOPATH = 4,

    /// <summary>He went straight to the target, or along a way to the legion.</summary>
    MOVE_STATE_TOTARGET = 5,
    MOVE_STATE_TOLEGION = 6,

    /// <summary>He stands on the next corner of the way to the target, or to the legion.</summary>
    MOVE_STATE_TOTARGET_POINT = 7,
    MOVE_STATE_TOLEGION_POINT = 8,
}
