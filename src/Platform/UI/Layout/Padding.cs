namespace Platform;

/// <summary>The room that a layout leaves inside of its edges.</summary>
public record struct Padding
{
    public float left;
    public float right;
    public float top;
    public float bottom;

    public Padding(float left, float right, float top, float bottom) =>
        (this.left, this.right, this.top, this.bottom) = (left, right, top, bottom);

    /// <summary>Both sides of an axis together.</summary>
    internal readonly float Along(int axis) => axis == 0 ? left + right : top + bottom;

    /// <summary>The side that the layout starts from: left or top.</summary>
    internal readonly float Before(int axis) => axis == 0 ? left : top;
}
