/// <summary>A rectangle in a view's local space, stored by its corners so that edges can be compared exactly.</summary>
internal readonly record struct Bounds2D(Vector2 Min, Vector2 Max)
{
    public Vector2 Size => Max - Min;

    public static Bounds2D FromRect(Rect rect) => new(rect.Position, rect.Position + rect.Size);

    /// <summary>Returns a rectangle's bounding box in the view's local space.</summary>
    public static Bounds2D FromUIRect(UIRect rect, UIRect view)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        var toView = view.WorldToLocal;
        var min = new Vector2(float.MaxValue);
        var max = new Vector2(float.MinValue);
        foreach (var corner in corners)
        {
            var point = Vector3.Transform(corner, toView);
            min = Vector2.Min(min, new Vector2(point.X, point.Y));
            max = Vector2.Max(max, new Vector2(point.X, point.Y));
        }

        return new Bounds2D(min, max);
    }

    public bool IsCloseTo(in Bounds2D other) => Min.IsCloseTo(other.Min) && Max.IsCloseTo(other.Max);
}
