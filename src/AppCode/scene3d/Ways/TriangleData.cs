namespace GameEngine.SceneNS;

/// <summary>The numbers of a triangle's three places.</summary>
internal sealed record TriangleData(int[] point);
