namespace GameEngine.SceneNS;

/// <summary>Which weights decide whether a cell is open to a faction.</summary>
internal enum CheckCanWalkType
{
    All = 1,
    Static = 2,
    Dynamic = 3,
    Predetermine = 4,
    StaticDynamic = 5,
}
