/// <summary>When a scrollbar is shown.</summary>
[LuaVisible]
public enum ScrollbarVisibility
{
    Permanent,
    AutoHide,

    /// <summary>The view takes the room of a hidden scrollbar.</summary>
    AutoHideAndExpandViewport,
}
