/// <summary>Which drags an inner scroll view passes to the outer one.</summary>
[LuaVisible]
public enum ParentMoveType
{
    /// <summary>Drags past the ends of the inner view.</summary>
    Clamp,

    /// <summary>Drags that have moved less than a limit along the inner view.</summary>
    WithinDelta,

    /// <summary>Drags across the inner view, which doesn't move in the meantime.</summary>
    OnlyOne,
}
