namespace ContentBuilder.Maps;

/// <summary>A way between two cities.</summary>
/// <param name="Way">Its squares, which touch at sides or corners.</param>
internal sealed record Road(float Cost, (int X, int Y)[] Way);
