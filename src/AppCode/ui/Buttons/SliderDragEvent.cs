/// <summary>Told the pointer's place in window pixels.</summary>
[LuaVisible]
public sealed class SliderDragEvent : ListenerList<Vector2>;
