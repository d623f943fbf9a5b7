namespace Platform;

/// <summary>A vertex attribute, set per vertex or per instance.</summary>
/// <param name="Slot">One of the 16 attribute locations that all GPUs support.</param>
/// <param name="Numbers">Number of floats.</param>
internal sealed record VertexInput(uint Slot, string Name, int Numbers);
