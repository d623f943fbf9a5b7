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
        var area = rect.Rect;
        var corner = Vector2.Transform(area.Position, toSpace);
        var across = new Vector2(toSpace.M11, toSpace.M12) * area.width;
        var up = new Vector2(toSpace.M21, toSpace.M22) * area.height;
        return new Bounds2D(
            corner + Vector2.Min(across, Vector2.Zero) + Vector2.Min(up, Vector2.Zero),
            corner + Vector2.Max(across, Vector2.Zero) + Vector2.Max(up, Vector2.Zero));
    }

    public bool IsCloseTo(in Bounds2D other) => Min.IsCloseTo(other.Min) && Max.IsCloseTo(other.Max);

    internal bool Contains(Vector2 point) => point.X >= Min.X && point.X < Max.X && point.Y >= Min.Y && point.Y < Max.Y;

    internal bool Overlaps(in Bounds2D other) =>
        Max.X > other.Min.X && Min.X < other.Max.X && Max.Y > other.Min.Y && Min.Y < other.Max.Y;

    internal bool Contains(in Bounds2D other) =>
        Min.X <= other.Min.X && Min.Y <= other.Min.Y && Max.X >= other.Max.X && Max.Y >= other.Max.Y;
}
