namespace GameEngine.SceneNS;

/// <summary>The object that stands for a point.</summary>
/// <param name="Id">The point's; for effects that of the running effect, or 0.</param>
internal readonly record struct MapObjInfo(SceneObject Anchor, int Id);
