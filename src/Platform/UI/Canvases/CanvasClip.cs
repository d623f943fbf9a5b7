namespace Platform;

/// <summary>The area in window pixels that a mask leaves visible.</summary>
/// <param name="outer">The clip around this one, or null.</param>
/// <param name="isShaped">Whether the mask has its own shape instead of only a rectangle.</param>
internal sealed class CanvasClip(UIRect maskRect, CanvasClip? outer, bool isShaped)
{
    public UIRect Rect { get; } = maskRect;

    /// <summary>The mask's own shape, or else that of an outer mask; null if there is none.</summary>
    public CanvasMask? Mask { get; } = isShaped ? new CanvasMask(outer?.Mask) : outer?.Mask;

    public int MatrixVersion { get; private set; }

    public Rect PixelArea { get; private set; }

    /// <summary>Whether the clip can be reused for a rectangular mask.</summary>
    public bool Matches(UIRect rect, CanvasClip? outerClip) =>
        Mask == null && ReferenceEquals(Rect, rect) && ReferenceEquals(outer, outerClip);

    /// <summary>Whether a window pixel is visible.</summary>
    public bool IsVisible(Vector2 pixel) => PixelArea.Contains(pixel) && (Mask == null || Mask.IsVisible(pixel));

    /// <summary>Computes <see cref="PixelArea"/>. The outer clip must be up to date.</summary>
    public void UpdatePixelArea(in Matrix4x4 toPixels, Rect window)
    {
        MatrixVersion = Rect.MatrixVersion;
        Span<Vector3> corners = stackalloc Vector3[4];
        Rect.GetWorldCorners(corners);
        var min = new Vector2(float.MaxValue);
        var max = new Vector2(float.MinValue);
        foreach (var corner in corners)
        {
            var pixel = Vector3.Transform(corner, toPixels);
            min = Vector2.Min(min, new Vector2(pixel.X, pixel.Y));
            max = Vector2.Max(max, new Vector2(pixel.X, pixel.Y));
        }

        var outerArea = outer == null ? window : outer.PixelArea;
        min = Vector2.Max(min, outerArea.Position);
        max = Vector2.Max(min, Vector2.Min(max, outerArea.Position + outerArea.Size));
        PixelArea = new Rect(min.X, min.Y, max.X - min.X, max.Y - min.Y);
        if (isShaped)
            Mask!.Begin(PixelArea);
    }
}
