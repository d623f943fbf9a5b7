namespace GameEngine.SceneNS;

/// <summary>A place that a search has reached.</summary>
/// <param name="From">The number of the place before it; -1 for the start.</param>
/// <param name="Way">The way from that one, when both are cities.</param>
internal readonly record struct PathHeapPoint(int Id, int From, float Dist, int Time = 0, CityPathData? Way = null, bool HasPassedCity = false);
