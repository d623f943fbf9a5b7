namespace GameEngine.SceneNS;

/// <summary>Finds ways on the ground of a 3D scene.</summary>
public sealed class PathFinderHelper : PathFinderHelperBase
{
}
