/// <summary>Listeners receive the pointer's position in window pixels.</summary>
[LuaVisible]
public sealed class UGoodsButtonDragEvent : ListenerList<Vector2>;
