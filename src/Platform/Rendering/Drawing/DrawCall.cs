namespace Platform;

/// <summary>One draw of a part of a mesh with one pass of a shader.</summary>
internal readonly ref struct DrawCall
{
    public required Mesh Mesh { get; init; }

    public int FirstIndex { get; init; }

    public required int IndexCount { get; init; }

    public required ShaderPass Pass { get; init; }

    /// <summary>Values are looked for in the block first, then here, then among the global ones.</summary>
    public PropertyBlock? Block { get; init; }

    public PropertyBlock? Material { get; init; }

    public Matrix4x4 World { get; init; }

    /// <summary>One figure for each matrix; none draws once, at <see cref="World"/>.</summary>
    public ReadOnlySpan<Matrix4x4> Instances { get; init; }

    /// <summary>Of each bone, from the mesh's own space to the world; none for meshes that don't hang on bones.</summary>
    public ReadOnlySpan<Matrix4x4> Bones { get; init; }

    /// <summary>Baked light; none is lit by the sun.</summary>
    public Texture? Lightmap { get; init; }

    public Vector4 LightmapPlace { get; init; }

    /// <summary>Whether it lies over what is there, whatever its depth, and is seen from both sides.</summary>
    public bool IsFlat { get; init; }

    /// <summary>The target's pixels outside of which nothing is drawn; none cuts nothing.</summary>
    public Rect? Clip { get; init; }

    /// <summary>Its alpha tells how much is seen of each of the target's pixels; none shows all.</summary>
    public Texture? Mask { get; init; }

    /// <summary>From the target's pixels to the mask's texture: × scale + offset.</summary>
    public Vector4 MaskPlace { get; init; }
}
