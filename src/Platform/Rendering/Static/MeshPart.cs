namespace Platform;

/// <summary>A submesh of a renderer's mesh.</summary>
internal sealed record MeshPart(MeshRenderer Renderer, int Part);
