/// <summary>Which steps of a drag an inner list hands on to the list around it.</summary>
[LuaVisible]
public enum ParentMoveType
{
    /// <summary>Those past the inner list's ends.</summary>
    Clamp,

    /// <summary>Those that have hardly moved along the inner list.</summary>
    WithinDelta,

    /// <summary>Those across the inner list, which then stands still.</summary>
    OnlyOne,
}
