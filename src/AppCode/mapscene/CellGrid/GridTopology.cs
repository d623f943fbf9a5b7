namespace GameEngine.SceneNS;

/// <summary>The shape of a grid's cells.</summary>
public enum GridTopology
{
    Irregular = 0,
    Square = 1,
    Hexagonal = 3,
}
