namespace GameEngine.SceneNS;

/// <summary>Called when the object for a point has been placed or is about to be removed.</summary>
[LuaVisible]
public delegate void NodeChangeFunc(SceneObject obj, int id);
