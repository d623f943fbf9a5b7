namespace GameEngine.SceneNS;

/// <summary>Kinds of searches, for the scripts' own use.</summary>
[LuaVisible]
public enum SearchPathType
{
    AStar = 1,
    ACO = 2,
}
