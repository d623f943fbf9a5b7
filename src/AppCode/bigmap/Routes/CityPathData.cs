namespace GameEngine.SceneNS;

/// <summary>The path from a city to a neighboring one. The arrays start after the first city and end with the second one.</summary>
/// <param name="timePath">Travel time to each point from the previous one.</param>
internal sealed record CityPathData(int[] idPath, Vector4[] posPath, int[] timePath, float totalDict, int totalTime)
{
    public int City => idPath[^1];
}
