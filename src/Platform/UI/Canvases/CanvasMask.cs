namespace Platform;

/// <summary>The shape that a mask leaves visible, and the texture into which the renderer draws it.</summary>
internal sealed class CanvasMask(CanvasMask? outer) : IDisposable
{
    /// <summary>Minimum alpha of the mask at which the pointer can hit something.</summary>
    private const float MinHitAlpha = 0.1f;

    public CanvasMask? OuterMask { get; } = outer;

    /// <summary>Triangles of the shape. Without any, nothing is visible.</summary>
    public CanvasBatch Shape { get; private set; }

    /// <summary>The visible area, in whole window pixels, so the texture's texels match them exactly.</summary>
    public Rect VisibleArea { get; private set; }

    /// <summary>Contains the shape in its alpha channel, starting at the lower left corner of <see cref="VisibleArea"/>.</summary>
    public RenderTexture? Texture { get; set; }

    /// <summary>Whether the shape has changed since it was drawn into the texture.</summary>
    public bool IsTextureStale { get; set; }

    /// <summary>Starts a new shape, which is only visible within the given rectangle of the window.</summary>
    public void ResetShape(Rect visibleArea)
    {
        var (x, y) = (MathF.Floor(visibleArea.x), MathF.Floor(visibleArea.y));
        VisibleArea = new Rect(x, y, MathF.Ceiling(visibleArea.XMax) - x, MathF.Ceiling(visibleArea.YMax) - y);
        Shape = default;
        IsTextureStale = true;
    }

    public void SetShape(Mesh mesh, int firstIndex, CanvasShape shape) => Shape = new CanvasBatch
    {
        Mesh = mesh,
        FirstIndex = firstIndex,
        IndexCount = shape.IndexCount,
        Material = shape.Material,
        Texture = shape.Texture,
        Mask = OuterMask,
    };

    /// <summary>Whether a window pixel is visible.</summary>
    public bool IsVisible(Vector2 pixel)
    {
        if (OuterMask != null && !OuterMask.IsVisible(pixel))
            return false;

        var end = Shape.FirstIndex + Shape.IndexCount;
        for (var i = Shape.FirstIndex; i < end; i += 3)
        {
            if (FindUv(Shape.Mesh, Shape.Mesh.Triangles.Slice(i, 3), pixel) is { } uv && SampleAlpha(uv) >= MinHitAlpha)
                return true;
        }

        return false;
    }

    /// <summary>Returns the texture to the pool.</summary>
    public void Dispose()
    {
        if (Texture != null)
            Texture.Return();
        Texture = null;
    }

    private float SampleAlpha(Vector2 uv) =>
        Shape.Texture is Texture2D { HasAlpha: true } texture ? texture.GetPixelBilinear(uv.X, uv.Y).a : 1;

    /// <summary>Returns a triangle's texture coordinates at a pixel, or null if the pixel is outside.</summary>
    private static Vector2? FindUv(Mesh mesh, ReadOnlySpan<int> triangle, Vector2 pixel)
    {
        var (a, b, c) = (GetPosition(mesh, triangle[0]), GetPosition(mesh, triangle[1]), GetPosition(mesh, triangle[2]));
        var area = Cross(b - a, c - a);
        var (weightB, weightC) = (Cross(pixel - a, c - a) / area, Cross(b - a, pixel - a) / area);
        if (!(weightB >= 0 && weightC >= 0 && weightB + weightC <= 1))
            return null;

        var uvs = mesh.GetUvs(0);
        return uvs[triangle[0]] * (1 - weightB - weightC) + uvs[triangle[1]] * weightB + uvs[triangle[2]] * weightC;
    }

    private static Vector2 GetPosition(Mesh mesh, int vertexIndex) => new(mesh.Vertices[vertexIndex].X, mesh.Vertices[vertexIndex].Y);

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
