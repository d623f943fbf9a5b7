/// <summary>Listeners receive the clicked point, in the element's local space.</summary>
[LuaVisible]
public sealed class DropclickClickedEvent : ListenerList<Vector2>;
