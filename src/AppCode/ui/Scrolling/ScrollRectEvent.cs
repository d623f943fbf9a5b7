/// <summary>Listeners receive the scroll view's normalized position.</summary>
[LuaVisible]
public sealed class ScrollRectEvent : ListenerList<Vector2>;
