/// <summary>Told a point in the space of the dragged element.</summary>
[LuaVisible]
public sealed class DropclickDragEvent : ListenerList<Vector2>;
