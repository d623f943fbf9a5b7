namespace Platform;

/// <summary>An upright pillar with round ends that rays hit.</summary>
public sealed class CapsuleCollider : Collider
{
    /// <summary>In the object's own space.</summary>
    [Saved]
    public Vector3 Center
    {
        get;
        set => SetShape(ref field, value);
    }

    [Saved]
    public float Radius
    {
        get;
        set => SetShape(ref field, value);
    }
        = 0.5f;

    /// <summary>With both ends; at least twice the radius counts.</summary>
    [Saved]
    public float Height
    {
        get;
        set => SetShape(ref field, value);
    }
        = 2;

    private protected override Bounds LocalBounds => new(Center, new Vector3(Radius, HalfPillar + Radius, Radius));

    /// <summary>From the centre to where the ends begin.</summary>
    private float HalfPillar => Math.Max(Height / 2 - Radius, 0);

    private protected override bool Meets(Vector3 origin, Vector3 direction, out float distance)
    {
        var half = HalfPillar;
        origin -= Center;
        distance = Enter(origin with { Y = 0 }, direction with { Y = 0 });
        if (distance >= 0 && MathF.Abs(origin.Y + direction.Y * distance) <= half)
            return true;

        // What comes from above can only meet the upper end first.
        var end = new Vector3(0, direction.Y > 0 ? -half : half, 0);
        if (MeetsEnd(origin, direction, end, out distance))
            return true;
        return half > 0 && MeetsEnd(origin, direction, -end, out distance);
    }

    private bool MeetsEnd(Vector3 origin, Vector3 direction, Vector3 end, out float distance)
    {
        distance = Enter(origin - end, direction);

        // The inner half of each ball lies within the pillar.
        return distance >= 0 && (origin.Y + direction.Y * distance - end.Y) * end.Y >= 0;
    }

    /// <summary>Where a line enters the ball round the origin; negative when it misses or has entered before.</summary>
    private float Enter(Vector3 origin, Vector3 direction)
    {
        var a = direction.LengthSquared();
        var b = Vector3.Dot(origin, direction);
        var square = b * b - a * (origin.LengthSquared() - Radius * Radius);
        return a > 0 && square >= 0 ? (-b - MathF.Sqrt(square)) / a : -1;
    }
}
