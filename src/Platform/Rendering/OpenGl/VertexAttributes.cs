namespace Platform;

/// <summary>
/// All vertex attributes. Instanced draws use the last eight slots for instance
/// data, and skinned meshes use them for bones. Skinned meshes are never instanced.
/// </summary>
internal static class VertexAttributes
{
    public static readonly VertexAttribute Position = new(0, "aPosition", 3);
    public static readonly VertexAttribute Normal = new(1, "aNormal", 3);
    public static readonly VertexAttribute Color = new(2, "aColor", 4);
    public static readonly VertexAttribute[] Uvs = [new(3, "aUv", 2), new(4, "aUv1", 2), new(5, "aUv2", 2), new(6, "aUv3", 2)];
    public static readonly VertexAttribute Tangent = new(7, "aTangent", 4);

    /// <summary>The first three rows of an instance's matrix.</summary>
    public static readonly VertexAttribute[] InstanceMatrix = [new(8, "aWorldX", 4), new(9, "aWorldY", 4), new(10, "aWorldZ", 4)];
    public static readonly VertexAttribute[] InstanceProperties =
        [new(11, "aProperty0", 4), new(12, "aProperty1", 4), new(13, "aProperty2", 4), new(14, "aProperty3", 4), new(15, "aProperty4", 4)];

    public static readonly VertexAttribute BoneIndices = new(8, "aBoneIndices", 4);
    public static readonly VertexAttribute BoneWeights = new(9, "aBoneWeights", 4);

    /// <summary>Attributes that every vertex program can read.</summary>
    public static readonly VertexAttribute[] Standard = [Position, Normal, Color, .. Uvs, Tangent];
}

/// <summary>An input of vertex shaders, set per vertex or per instance.</summary>
/// <param name="Slot">One of the 16 attribute locations that all GPUs support.</param>
/// <param name="ComponentCount">Number of floats.</param>
internal sealed record VertexAttribute(uint Slot, string Name, int ComponentCount);
