namespace Platform;

/// <summary>The area in window pixels that a mask leaves visible.</summary>
/// <param name="outer">The clip around this one, or null.</param>
/// <param name="hasOwnShape">Whether the mask has its own shape instead of only a rectangle.</param>
internal sealed class CanvasClip(UIRect maskRect, CanvasClip? outer, bool hasOwnShape)
{
    public UIRect MaskRect { get; } = maskRect;

    /// <summary>The mask's own shape, or else that of an outer mask; null if there is none.</summary>
    public CanvasMask? Mask { get; } = hasOwnShape ? new CanvasMask(outer?.Mask) : outer?.Mask;

    public int MatrixVersion { get; private set; }

    public Rect VisibleArea { get; private set; }

    /// <summary>Whether the clip can be reused for a rectangular mask.</summary>
    public bool Matches(UIRect rect, CanvasClip? outerClip) =>
        Mask == null && ReferenceEquals(MaskRect, rect) && ReferenceEquals(outer, outerClip);

    /// <summary>Whether a window pixel is visible.</summary>
    public bool IsVisible(Vector2 pixel) => VisibleArea.Contains(pixel) && (Mask == null || Mask.IsVisible(pixel));

    /// <summary>Computes <see cref="VisibleArea"/>. The outer clip must be up to date.</summary>
    public void UpdateVisibleArea(in Matrix4x4 worldToPixels, Rect windowRect)
    {
        MatrixVersion = MaskRect.MatrixVersion;
        var (min, max) = Bounds2D.FromUIRect(MaskRect, MaskRect.LocalToWorld * worldToPixels);
        var outerArea = outer == null ? windowRect : outer.VisibleArea;
        min = Vector2.Max(min, outerArea.Position);
        max = Vector2.Max(min, Vector2.Min(max, outerArea.Position + outerArea.Size));
        VisibleArea = new Rect(min.X, min.Y, max.X - min.X, max.Y - min.Y);
        if (hasOwnShape)
            Mask!.ResetShape(VisibleArea);
    }
}
