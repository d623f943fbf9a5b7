namespace GameEngine.SceneNS;

/// <summary>Types of path searches. Only scripts use these values.</summary>
[LuaVisible]
public enum SearchPathType
{
    AStar = 1,
    ACO = 2,
}
