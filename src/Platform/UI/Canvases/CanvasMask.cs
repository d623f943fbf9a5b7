namespace Platform;

/// <summary>The shape that a mask leaves visible, and the renderer's picture of it.</summary>
internal sealed class CanvasMask(CanvasMask? outer) : IDisposable
{
    /// <summary>Where less than this part is seen, the pointer hits nothing.</summary>
    private const float LeastSeen = 0.1f;

    /// <summary>The mask around this one.</summary>
    public CanvasMask? Outer { get; } = outer;

    /// <summary>The shape's triangles; empty ones leave nothing visible.</summary>
    public CanvasBatch Shape { get; private set; }

    /// <summary>The window pixels that matter, whole ones: the picture must fit them exactly to be sharp.</summary>
    public Rect Area { get; private set; }

    /// <summary>Covers the area from its lower left corner on; its alpha tells how much is seen.</summary>
    public RenderTexture? Picture { get; set; }

    /// <summary>Whether the picture shows an earlier shape.</summary>
    public bool IsStale { get; set; }

    /// <summary>Begins a new shape, of which only a part of the window is seen.</summary>
    public void Begin(Rect seen)
    {
        var (x, y) = (MathF.Floor(seen.x), MathF.Floor(seen.y));
        Area = new Rect(x, y, MathF.Ceiling(seen.XMax) - x, MathF.Ceiling(seen.YMax) - y);
        Shape = default;
        IsStale = true;
    }

    public void SetShape(Mesh mesh, int firstIndex, CanvasShape shape) => Shape = new CanvasBatch
    {
        Mesh = mesh,
        FirstIndex = firstIndex,
        IndexCount = shape.IndexCount,
        Material = shape.Material,
        Texture = shape.Texture,
        Mask = Outer,
    };

    /// <summary>Whether what lies under a window pixel is seen.</summary>
    public bool Shows(Vector2 pixel)
    {
        if (Outer != null && !Outer.Shows(pixel))
            return false;

        var end = Shape.FirstIndex + Shape.IndexCount;
        for (var i = Shape.FirstIndex; i < end; i += 3)
        {
            if (FindUv(Shape.Mesh, Shape.Mesh.Triangles.Slice(i, 3), pixel) is { } uv && AlphaAt(uv) >= LeastSeen)
                return true;
        }

        return false;
    }

    /// <summary>Gives the picture back.</summary>
    public void Dispose()
    {
        if (Picture != null)
            Picture.GiveBack();
        Picture = null;
    }

    private float AlphaAt(Vector2 uv) =>
        Shape.Texture is Texture2D { HasAlpha: true } texture ? texture.GetPixelBilinear(uv.X, uv.Y).a : 1;

    /// <summary>The place in the texture that a triangle shows at a pixel; none outside of the triangle.</summary>
    private static Vector2? FindUv(Mesh mesh, ReadOnlySpan<int> corners, Vector2 pixel)
    {
        var (a, b, c) = (PlaceOf(mesh, corners[0]), PlaceOf(mesh, corners[1]), PlaceOf(mesh, corners[2]));
        var area = Cross(b - a, c - a);
        var (toB, toC) = (Cross(pixel - a, c - a) / area, Cross(b - a, pixel - a) / area);
        if (!(toB >= 0 && toC >= 0 && toB + toC <= 1))
            return null;

        var uvs = mesh.Uvs(0);
        return uvs[corners[0]] * (1 - toB - toC) + uvs[corners[1]] * toB + uvs[corners[2]] * toC;
    }

    private static Vector2 PlaceOf(Mesh mesh, int vertex) => new(mesh.Vertices[vertex].X, mesh.Vertices[vertex].Y);

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
