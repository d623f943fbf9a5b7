namespace Platform;

/// <summary>A value that vertex programs read for each vertex, or for each figure of an instanced draw.</summary>
/// <param name="Slot">One of the sixteen that all cards have.</param>
/// <param name="Numbers">How many numbers the value takes.</param>
internal sealed record VertexInput(uint Slot, string Name, int Numbers);
