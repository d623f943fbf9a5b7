/// <summary>Told an entry's object and its place in the data.</summary>
[LuaVisible]
public sealed class LoopScrollEvent : ListenerList<SceneObject, int>;
