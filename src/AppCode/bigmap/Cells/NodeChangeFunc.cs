namespace GameEngine.SceneNS;

/// <summary>Tells that the object which stands for a point has been placed, or is about to go.</summary>
[LuaVisible]
public delegate void NodeChangeFunc(SceneObject obj, int id);
