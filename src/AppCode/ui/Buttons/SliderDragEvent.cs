/// <summary>Listeners receive the pointer's position in window pixels.</summary>
[LuaVisible]
public sealed class SliderDragEvent : ListenerList<Vector2>;
