/// <summary>Told the normalised position of a recycling list.</summary>
[LuaVisible]
public sealed class LoopScrollRectEvent : ListenerList<Vector2>;
