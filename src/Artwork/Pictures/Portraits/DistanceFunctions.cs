namespace Artwork;

/// <summary>Signed distance functions of round shapes, which are negative inside, and operators to combine them.</summary>
internal static class DistanceFunctions
{
    public static float Sphere(Vector3 point, Vector3 center, float radius) => (point - center).Length() - radius;

    public static float Ellipsoid(Vector3 point, Vector3 center, Vector3 radii)
    {
        var scaled = (point - center) / radii;
        var length = scaled.Length();
        return length < 0.001f ? -Math.Min(radii.X, Math.Min(radii.Y, radii.Z)) : length * (length - 1) / (scaled / radii).Length();
    }

    /// <summary>A capsule whose ends can differ in thickness.</summary>
    public static float Capsule(Vector3 point, Vector3 from, Vector3 to, float fromRadius, float toRadius)
    {
        var axis = to - from;
        var t = Math.Clamp(Vector3.Dot(point - from, axis) / axis.LengthSquared(), 0, 1);
        return (point - from - axis * t).Length() - float.Lerp(fromRadius, toRadius, t);
    }

    /// <summary>A horizontal torus, which is oval if the radii differ.</summary>
    public static float Torus(Vector3 point, Vector3 center, Vector2 radii, float thickness)
    {
        var offset = point - center;
        var flat = new Vector2(offset.X, offset.Z);
        var length = (flat / radii).Length();
        return new Vector2((length - 1) * flat.Length() / Math.Max(length, 0.001f), offset.Y).Length() - thickness;
    }

    /// <summary>The smooth union of two shapes.</summary>
    /// <param name="width">The width of the seam.</param>
    public static float SmoothUnion(float first, float second, float width)
    {
        var seam = Math.Max(width - MathF.Abs(first - second), 0) / width;
        return Math.Min(first, second) - seam * seam * width / 4;
    }

    /// <summary>Smoothly subtracts the second shape from the first.</summary>
    public static float SmoothSubtract(float shape, float hole, float width) => -SmoothUnion(-shape, hole, width);
}
