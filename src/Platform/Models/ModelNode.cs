namespace Platform;

/// <summary>An object of a model. Parents come before their children.</summary>
/// <param name="Parent">Index of the parent node, or -1.</param>
/// <param name="Bones">Indices of the nodes that are the mesh's bones. Empty for meshes without bones.</param>
internal sealed record ModelNode(string Name, int Parent, Pose Pose, Mesh? Mesh, Material?[] Materials, int[] Bones);
