namespace Platform;

/// <summary>A run of triangles of one canvas that is drawn in one go, over the cameras' pictures and in list order.</summary>
public readonly struct CanvasBatch
{
    /// <summary>The canvas's mesh in window pixels from the lower left corner: uv 0 is the texture's, colours the vertices'.</summary>
    public required Mesh Mesh { get; init; }

    public required int FirstIndex { get; init; }

    public required int IndexCount { get; init; }

    /// <summary>None is the plain one: texture times colour.</summary>
    public Material? Material { get; init; }

    /// <summary>None is white.</summary>
    public Texture? Texture { get; init; }

    /// <summary>The window pixels outside of which nothing is drawn; none cuts nothing.</summary>
    public Rect? Clip { get; init; }

    /// <summary>Hides what lies outside of its shape; none hides nothing.</summary>
    internal CanvasMask? Mask { get; init; }
}
