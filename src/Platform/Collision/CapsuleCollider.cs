namespace Platform;

/// <summary>An upright capsule that raycasts can hit.</summary>
public sealed class CapsuleCollider : Collider
{
    /// <summary>In local space.</summary>
    [Saved]
    public Vector3 Center
    {
        get;
        set => SetShapeField(ref field, value);
    }

    [Saved]
    public float Radius
    {
        get;
        set => SetShapeField(ref field, value);
    }
        = 0.5f;

    /// <summary>Including both round ends. At twice the radius or less, the capsule is a sphere.</summary>
    [Saved]
    public float Height
    {
        get;
        set => SetShapeField(ref field, value);
    }
        = 2;

    private protected override Bounds LocalBounds => new(Center, new Vector3(Radius, HalfCylinderHeight + Radius, Radius));

    /// <summary>Half the height of the cylinder between the round ends.</summary>
    private float HalfCylinderHeight => Math.Max(Height / 2 - Radius, 0);

    private protected override bool Raycast(Vector3 origin, Vector3 direction, out float distance)
    {
        var half = HalfCylinderHeight;
        origin -= Center;
        distance = GetSphereEntryDistance(origin with { Y = 0 }, direction with { Y = 0 });
        if (distance >= 0 && MathF.Abs(origin.Y + direction.Y * distance) <= half)
            return true;

        // Tests the end that the ray reaches first: the upper end if the ray goes down, and the lower end if it goes up.
        var end = new Vector3(0, direction.Y > 0 ? -half : half, 0);
        if (RaycastEndCap(origin, direction, end, out distance))
            return true;
        return half > 0 && RaycastEndCap(origin, direction, -end, out distance);
    }

    private bool RaycastEndCap(Vector3 origin, Vector3 direction, Vector3 endCenter, out float distance)
    {
        distance = GetSphereEntryDistance(origin - endCenter, direction);

        // The inner half of each sphere lies within the cylinder, so hits on it don't count.
        return distance >= 0 && (origin.Y + direction.Y * distance - endCenter.Y) * endCenter.Y >= 0;
    }

    /// <summary>
    /// Returns the distance at which a ray enters the sphere around (0, 0, 0). Negative if the ray misses it or starts past the entry
    /// point.
    /// </summary>
    private float GetSphereEntryDistance(Vector3 origin, Vector3 direction)
    {
        var a = direction.LengthSquared();
        var b = Vector3.Dot(origin, direction);
        var discriminant = b * b - a * (origin.LengthSquared() - Radius * Radius);
        return a > 0 && discriminant >= 0 ? (-b - MathF.Sqrt(discriminant)) / a : -1;
    }
}
