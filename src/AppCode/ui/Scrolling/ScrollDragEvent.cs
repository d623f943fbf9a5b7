/// <summary>Told where a page view glides to.</summary>
[LuaVisible]
public sealed class ScrollDragEvent : ListenerList<Vector2>;
