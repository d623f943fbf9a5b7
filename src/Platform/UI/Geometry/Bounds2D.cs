namespace Platform;

/// <summary>A rectangle that is stored by its corners, so that edges can be compared exactly.</summary>
public readonly record struct Bounds2D(Vector2 Min, Vector2 Max)
{
    public Vector2 Size => Max - Min;

    public static Bounds2D FromRect(Rect rect) => new(rect.Position, rect.Position + rect.Size);

    /// <summary>Returns the bounding rectangle of an element in the local space of another object.</summary>
    public static Bounds2D FromUIRect(UIRect rect, Transform space) => FromUIRect(rect, rect.GetMatrixTo(space));

    /// <summary>Returns the bounding rectangle of an element after a transformation from its local space.</summary>
    internal static Bounds2D FromUIRect(UIRect rect, in Matrix4x4 toSpace)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetLocalCorners(corners);
        var min = new Vector2(float.MaxValue);
        var max = new Vector2(float.MinValue);
        foreach (var corner in corners)
        {
            var point = Vector3.Transform(corner, toSpace);
            min = Vector2.Min(min, new Vector2(point.X, point.Y));
            max = Vector2.Max(max, new Vector2(point.X, point.Y));
        }

        return new Bounds2D(min, max);
    }

    public bool IsCloseTo(in Bounds2D other) => Min.IsCloseTo(other.Min) && Max.IsCloseTo(other.Max);

    internal bool Overlaps(in Bounds2D other) =>
        Max.X > other.Min.X && Min.X < other.Max.X && Max.Y > other.Min.Y && Min.Y < other.Max.Y;

    internal bool Contains(in Bounds2D other) =>
        Min.X <= other.Min.X && Min.Y <= other.Min.Y && Max.X >= other.Max.X && Max.Y >= other.Max.Y;
}
