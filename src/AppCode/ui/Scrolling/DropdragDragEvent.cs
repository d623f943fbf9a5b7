/// <summary>Told the pointer's place.</summary>
[LuaVisible]
public sealed class DropdragDragEvent : ListenerList<Vector2>;
