/// <summary>Told a point in the space of the clicked element.</summary>
[LuaVisible]
public sealed class DropclickClickedEvent : ListenerList<Vector2>;
