namespace GameEngine.SceneNS;

/// <summary>A node that a search has reached.</summary>
/// <param name="PreviousIndex">Index of the previous node, or -1 for the start.</param>
/// <param name="Path">Path from the previous node, if both are cities.</param>
internal readonly record struct PathHeapPoint(
    int Id, int PreviousIndex, float Distance, int Time = 0, CityPathData? Path = null, bool HasPassedCity = false);
