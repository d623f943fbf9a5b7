namespace Platform;

/// <summary>A rectangle; y points up, so (x, y) is the lower left corner.</summary>
public record struct Rect(float x, float y, float width, float height)
{
    public readonly float XMax => x + width;

    public readonly float YMax => y + height;

    public readonly Vector2 Position => new(x, y);

    public readonly Vector2 Size => new(width, height);

    public readonly Vector2 Center => new(x + width / 2, y + height / 2);

    /// <summary>Whether a point is inside. The upper and right edges don't belong to the rectangle.</summary>
    public readonly bool Contains(Vector2 point) =>
        point.X >= x && point.X < XMax && point.Y >= y && point.Y < YMax;
}
