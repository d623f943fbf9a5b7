/// <summary>Listeners receive the list's normalized position.</summary>
[LuaVisible]
public sealed class LoopScrollRectEvent : ListenerList<Vector2>;
