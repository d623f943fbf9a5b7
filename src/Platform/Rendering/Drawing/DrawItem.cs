namespace Platform;

/// <summary>A queued draw of one camera.</summary>
internal struct DrawItem
{
    public Mesh Mesh;
    public int FirstIndex;
    public int IndexCount;
    public Material Material;
    public PropertyBlock? PropertyOverrides;
    public Matrix4x4 WorldMatrix;

    /// <summary>Writes the triangles after the queue is sorted. Null if the mesh exists already.</summary>
    public QuadRenderer? QuadWriter;

    /// <summary>A canvas that draws itself. Null for meshes.</summary>
    public ICameraCanvas? Canvas;

    /// <summary>Null unless the draw is instanced.</summary>
    public InstancedDraw? InstancedDraw;

    /// <summary>For each bone, the matrix from mesh space to world space. Empty for meshes without bones.</summary>
    public ReadOnlyMemory<Matrix4x4> BoneMatrices;

    /// <summary>Null if the sun lights the mesh.</summary>
    public Texture? Lightmap;
    public Vector4 LightmapScaleOffset;
}
