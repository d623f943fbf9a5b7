namespace Platform;

/// <summary>The visible space of a camera, as six planes that face inward.</summary>
internal readonly struct Frustum
{
    private readonly Vector4 _left;
    private readonly Vector4 _right;
    private readonly Vector4 _bottom;
    private readonly Vector4 _top;
    private readonly Vector4 _near;
    private readonly Vector4 _far;

    public Frustum(in Matrix4x4 m)
    {
        var x = new Vector4(m.M11, m.M21, m.M31, m.M41);
        var y = new Vector4(m.M12, m.M22, m.M32, m.M42);
        var z = new Vector4(m.M13, m.M23, m.M33, m.M43);
        var w = new Vector4(m.M14, m.M24, m.M34, m.M44);
        _left = w + x;
        _right = w - x;
        _bottom = w + y;
        _top = w - y;
        _near = w + z;
        _far = w - z;
    }

    /// <summary>Returns false only if the box is certainly out of view.</summary>
    public bool Intersects(in Bounds bounds) =>
        IsInside(_left, bounds) && IsInside(_right, bounds) && IsInside(_bottom, bounds)
        && IsInside(_top, bounds) && IsInside(_near, bounds) && IsInside(_far, bounds);

    private static bool IsInside(Vector4 plane, in Bounds bounds)
    {
        var normal = plane.AsVector3();
        return Vector3.Dot(normal, bounds.Center) + Vector3.Dot(Vector3.Abs(normal), bounds.Extents) + plane.W >= 0;
    }
}
