namespace Platform;

/// <summary>A box that rays hit; it moves, turns and grows with its object.</summary>
public sealed class BoxCollider : Component
{
    /// <summary>In the object's own space.</summary>
    [Saved]
    public Vector3 Center { get; set; }

    [Saved]
    public Vector3 Size { get; set; } = Vector3.One;

    protected internal override void OnEnabled() => Engine.Current.Collisions.Add(this);

    protected internal override void OnDisabled() => Engine.Current.Collisions.Remove(this);

    /// <summary>The distance along the ray at which it enters the box, from outside; false when it passes by.</summary>
    internal bool Meets(in Ray ray, out float distance)
    {
        distance = 0;
        if (!Matrix4x4.Invert(Transform.LocalToWorld, out var toLocal))
            return false;

        // Not normalised: distances along the local line stay those in the world.
        var origin = Vector3.Transform(ray.Origin, toLocal) - Center;
        var direction = Vector3.TransformNormal(ray.Direction, toLocal);
        var half = Vector3.Abs(Size) / 2;
        var (enter, leave) = (float.NegativeInfinity, float.PositiveInfinity);
        for (var axis = 0; axis < 3; axis++)
        {
            if (MathF.Abs(direction[axis]) < 1e-12f)
            {
                if (MathF.Abs(origin[axis]) > half[axis])
                    return false;
                continue;
            }

            var one = (-half[axis] - origin[axis]) / direction[axis];
            var other = (half[axis] - origin[axis]) / direction[axis];
            enter = Math.Max(enter, Math.Min(one, other));
            leave = Math.Min(leave, Math.Max(one, other));
        }

        distance = enter;
        return enter >= 0 && enter <= leave;
    }
}
