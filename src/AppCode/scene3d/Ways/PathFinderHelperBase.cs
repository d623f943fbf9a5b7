namespace GameEngine.SceneNS;

/// <summary>Answers where one can walk.</summary>
public abstract class PathFinderHelperBase
{
}
