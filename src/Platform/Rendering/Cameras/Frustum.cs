namespace Platform;

/// <summary>The visible space of a camera, as six planes that face inward.</summary>
internal readonly struct Frustum
{
    private readonly Vector4 _leftPlane;
    private readonly Vector4 _rightPlane;
    private readonly Vector4 _bottomPlane;
    private readonly Vector4 _topPlane;
    private readonly Vector4 _nearPlane;
    private readonly Vector4 _farPlane;

    public Frustum(in Matrix4x4 viewProjection)
    {
        var x = new Vector4(viewProjection.M11, viewProjection.M21, viewProjection.M31, viewProjection.M41);
        var y = new Vector4(viewProjection.M12, viewProjection.M22, viewProjection.M32, viewProjection.M42);
        var z = new Vector4(viewProjection.M13, viewProjection.M23, viewProjection.M33, viewProjection.M43);
        var w = new Vector4(viewProjection.M14, viewProjection.M24, viewProjection.M34, viewProjection.M44);
        _leftPlane = w + x;
        _rightPlane = w - x;
        _bottomPlane = w + y;
        _topPlane = w - y;
        _nearPlane = w + z;
        _farPlane = w - z;
    }

    /// <summary>Returns false only if the box is certainly out of view.</summary>
    public bool Intersects(in Bounds bounds) =>
        IsPartlyInside(_leftPlane, bounds) && IsPartlyInside(_rightPlane, bounds) && IsPartlyInside(_bottomPlane, bounds)
        && IsPartlyInside(_topPlane, bounds) && IsPartlyInside(_nearPlane, bounds) && IsPartlyInside(_farPlane, bounds);

    private static bool IsPartlyInside(Vector4 plane, in Bounds bounds)
    {
        var normal = plane.AsVector3();
        return Vector3.Dot(normal, bounds.Center) + Vector3.Dot(Vector3.Abs(normal), bounds.Extents) + plane.W >= 0;
    }
}
