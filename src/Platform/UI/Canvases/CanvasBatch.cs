namespace Platform;

/// <summary>A range of a canvas's triangles that is drawn with one draw call. Batches are drawn in list order.</summary>
public readonly struct CanvasBatch
{
    /// <summary>Vertices are in window pixels from the lower left corner. Their first texture coordinates are for <see cref="Texture"/>.</summary>
    public required Mesh Mesh { get; init; }

    public required int FirstIndex { get; init; }

    public required int IndexCount { get; init; }

    /// <summary>Null for the default material, which multiplies the texture by the vertex color.</summary>
    public Material? Material { get; init; }

    /// <summary>Replaces the material's main texture, unless it is null.</summary>
    public Texture? Texture { get; init; }

    /// <summary>Rectangle in window pixels outside which nothing is drawn; null for no limit.</summary>
    public Rect? ClipRect { get; init; }

    /// <summary>Hides everything outside its shape; null for no mask.</summary>
    internal CanvasMask? Mask { get; init; }
}
