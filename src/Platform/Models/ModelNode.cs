namespace Platform;

/// <summary>One object of a model. Those below others come after them.</summary>
/// <param name="Parent">The place of the object above it; -1 for none.</param>
/// <param name="Bones">The places of those that the mesh follows; empty for a stiff one.</param>
internal sealed record ModelNode(string Name, int Parent, Pose Pose, Mesh? Mesh, Material?[] Materials, int[] Bones);
