namespace GameEngine.SceneNS;

/// <summary>The way from a city to one beside it. The lists begin after the first city and end with the other.</summary>
/// <param name="timePath">The time of each stretch.</param>
internal sealed record CityPathData(int[] idPath, Vector4[] posPath, int[] timePath, float totalDict, int totalTime)
{
    public int City => idPath[^1];
}
