namespace GameEngine.SceneNS;

/// <summary>The indices of a triangle's vertices.</summary>
internal sealed record TriangleData(int[] point);
