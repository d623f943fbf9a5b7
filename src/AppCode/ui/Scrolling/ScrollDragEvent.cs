/// <summary>Listeners receive the position to which the pages scroll.</summary>
[LuaVisible]
public sealed class ScrollDragEvent : ListenerList<Vector2>;
