/// <summary>Listeners receive an entry's object and its index in the data.</summary>
[LuaVisible]
public sealed class LoopScrollEvent : ListenerList<SceneObject, int>;
