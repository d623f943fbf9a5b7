/// <summary>Listeners receive the pointer's position, in the element's local space.</summary>
[LuaVisible]
public sealed class DropclickDragEvent : ListenerList<Vector2>;
