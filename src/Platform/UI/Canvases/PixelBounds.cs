namespace Platform;

/// <summary>Bounding box of an element in window pixels.</summary>
internal readonly record struct PixelBounds(Vector2 Min, Vector2 Max)
{
    public bool Overlaps(in PixelBounds other) =>
        Max.X > other.Min.X && Min.X < other.Max.X && Max.Y > other.Min.Y && Min.Y < other.Max.Y;

    public bool Contains(in PixelBounds other) =>
        Min.X <= other.Min.X && Min.Y <= other.Min.Y && Max.X >= other.Max.X && Max.Y >= other.Max.Y;
}
