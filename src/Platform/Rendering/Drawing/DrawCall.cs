namespace Platform;

/// <summary>One draw of a submesh with one shader pass.</summary>
internal readonly ref struct DrawCall
{
    public required Mesh Mesh { get; init; }

    public int FirstIndex { get; init; }

    public required int IndexCount { get; init; }

    public required ShaderPass Pass { get; init; }

    /// <summary>Properties are taken from this block first, then from the material, then from the global properties.</summary>
    public PropertyBlock? PropertyOverrides { get; init; }

    public PropertyBlock? MaterialProperties { get; init; }

    public Matrix4x4 WorldMatrix { get; init; }

    /// <summary>One instance per matrix. If empty, the mesh is drawn once, at <see cref="WorldMatrix"/>.</summary>
    public ReadOnlySpan<Matrix4x4> InstanceMatrices { get; init; }

    /// <summary>For each bone, the matrix from mesh space to world space. Empty for meshes without bones.</summary>
    public ReadOnlySpan<Matrix4x4> BoneMatrices { get; init; }

    /// <summary>Baked lighting. Null if the sun lights the mesh.</summary>
    public Texture? Lightmap { get; init; }

    public Vector4 LightmapScaleOffset { get; init; }

    /// <summary>Whether to draw both sides without a depth test, for 2D.</summary>
    public bool Is2D { get; init; }

    /// <summary>The area of the target, in pixels, to which drawing is limited; null for no limit.</summary>
    public Rect? ClipRect { get; init; }

    /// <summary>A texture whose alpha decides how visible the drawn pixels are; null if all are visible.</summary>
    public Texture? Mask { get; init; }

    /// <summary>Scale (x, y) and offset (z, w) that convert pixels of the target to texture coordinates of the mask.</summary>
    public Vector4 MaskScaleOffset { get; init; }
}
