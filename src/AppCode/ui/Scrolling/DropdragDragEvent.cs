/// <summary>Listeners receive the pointer's position.</summary>
[LuaVisible]
public sealed class DropdragDragEvent : ListenerList<Vector2>;
