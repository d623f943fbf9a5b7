/// <summary>Determines which drags an inner scroll view passes to the outer one.</summary>
[LuaVisible]
public enum ParentMoveType
{
    /// <summary>Drags past the ends of the inner view.</summary>
    Clamp,

    /// <summary>Drags whose distance along the inner view is still below a limit.</summary>
    WithinDelta,

    /// <summary>Drags perpendicular to the inner view, which doesn't move during such a drag.</summary>
    OnlyOne,
}
