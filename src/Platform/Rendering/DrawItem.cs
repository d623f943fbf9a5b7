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

    /// <summary>None for things that are drawn once.</summary>
    public InstancedDraw? Instances;

    /// <summary>None is lit by the sun.</summary>
    public Texture? Lightmap;
    public Vector4 LightmapPlace;
}
