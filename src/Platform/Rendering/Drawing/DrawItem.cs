namespace Platform;

/// <summary>One thing that a camera draws, until it is drawn.</summary>
internal struct DrawItem
{
    public Mesh Mesh;
    public int FirstIndex;
    public int IndexCount;
    public Material Material;
    public PropertyBlock? Block;
    public Matrix4x4 World;

    /// <summary>Writes the triangles once the order is known; none for ready meshes.</summary>
    public QuadRenderer? Quads;

    /// <summary>Draws itself; none for triangles.</summary>
    public ISheet? Sheet;

    /// <summary>None for things that are drawn once.</summary>
    public InstancedDraw? Instances;

    /// <summary>Of each bone, from the mesh's own space to the world; empty for meshes that don't hang on bones.</summary>
    public ReadOnlyMemory<Matrix4x4> Bones;

    /// <summary>None is lit by the sun.</summary>
    public Texture? Lightmap;
    public Vector4 LightmapPlace;
}
