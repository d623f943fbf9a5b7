namespace Platform;

/// <summary>The window pixels that a mask leaves visible.</summary>
internal sealed class CanvasClip(UIRect place, int outer)
{
    public UIRect Place { get; } = place;

    /// <summary>The clip around this one in the canvas's list, or -1.</summary>
    public int Outer { get; } = outer;

    public int MoveCount { get; private set; }

    public Rect Pixels { get; private set; }

    public void Cut(in Matrix4x4 toPixels, Rect outer)
    {
        MoveCount = Place.MoveCount;
        Span<Vector3> corners = stackalloc Vector3[4];
        Place.GetWorldCorners(corners);
        var min = new Vector2(float.MaxValue);
        var max = new Vector2(float.MinValue);
        foreach (var corner in corners)
        {
            var pixel = Vector3.Transform(corner, toPixels);
            min = Vector2.Min(min, new Vector2(pixel.X, pixel.Y));
            max = Vector2.Max(max, new Vector2(pixel.X, pixel.Y));
        }

        min = Vector2.Max(min, outer.Position);
        max = Vector2.Max(min, Vector2.Min(max, outer.Position + outer.Size));
        Pixels = new Rect(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    }
}
