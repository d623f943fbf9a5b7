namespace Platform;

public static class VectorExtensions
{
    private const float MaxEqualDistanceSquared = 1e-10f;
    private const float MinNormalizableLength = 1e-5f;

    /// <summary>Whether two points are equal apart from rounding: their squared distance is below 1e-10.</summary>
    public static bool IsCloseTo(this Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < MaxEqualDistanceSquared;

    public static bool IsCloseTo(this Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < MaxEqualDistanceSquared;

    /// <summary>Returns the normalized vector, or zero if it is too short to have a direction.</summary>
    public static Vector3 ToDirection(this Vector3 value)
    {
        var length = value.Length();
        return length > MinNormalizableLength ? value / length : Vector3.Zero;
    }

    public static Vector2 ToDirection(this Vector2 value)
    {
        var length = value.Length();
        return length > MinNormalizableLength ? value / length : Vector2.Zero;
    }

    /// <summary>Adds a step to a position, together with what rounding removed from the steps before it.</summary>
    /// <param name="remainder">What rounding removes from this step. Without it, small steps far from the origin would be lost.</param>
    public static Vector3 Advance(this Vector3 position, Vector3 step, ref Vector3 remainder)
    {
        step += remainder;
        var next = position + step;
        remainder = step - (next - position);
        return next;
    }
}
