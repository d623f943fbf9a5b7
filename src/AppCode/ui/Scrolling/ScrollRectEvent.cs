/// <summary>Told the normalised position of a scroll view.</summary>
[LuaVisible]
public sealed class ScrollRectEvent : ListenerList<Vector2>;
