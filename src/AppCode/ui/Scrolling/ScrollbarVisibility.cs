/// <summary>Determines when a scrollbar is shown.</summary>
[LuaVisible]
public enum ScrollbarVisibility
{
    Permanent,
    AutoHide,

    /// <summary>The view extends over the space of a hidden scrollbar.</summary>
    AutoHideAndExpandViewport,
}
