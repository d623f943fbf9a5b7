namespace Platform;

/// <summary>Space between the edges of a layout and its children.</summary>
public record struct Padding
{
    public float left;
    public float right;
    public float top;
    public float bottom;

    public Padding(float left, float right, float top, float bottom) =>
        (this.left, this.right, this.top, this.bottom) = (left, right, top, bottom);

    internal readonly float GetTotal(int axis) => axis == 0 ? left + right : top + bottom;

    /// <summary>Padding before the first child: left or top.</summary>
    internal readonly float GetStart(int axis) => axis == 0 ? left : top;
}
