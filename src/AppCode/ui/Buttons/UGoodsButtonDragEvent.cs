/// <summary>Told the pointer's place in window pixels.</summary>
[LuaVisible]
public sealed class UGoodsButtonDragEvent : ListenerList<Vector2>;
