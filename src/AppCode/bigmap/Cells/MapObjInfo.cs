namespace GameEngine.SceneNS;

/// <summary>The object of a visible point.</summary>
/// <param name="Id">ID of the point. For an effect, ID of the running effect, or 0.</param>
internal readonly record struct MapObjInfo(SceneObject Anchor, int Id);
