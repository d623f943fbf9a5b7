namespace Platform;

/// <summary>One of the parts of a renderer's mesh.</summary>
internal sealed record MeshPart(MeshRenderer Renderer, int Part);
