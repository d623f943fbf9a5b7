namespace Platform;

/// <summary>A ray with precomputed values for testing many boxes.</summary>
internal readonly struct PreparedRay(Vector3 origin, Vector3 direction)
{
    private readonly Vector3 _inverse = Vector3.One / direction;

    /// <summary>Returns the distance at which the ray enters the box: 0 if it starts inside, infinite if it misses.</summary>
    public float DistanceTo(Vector3 min, Vector3 max) =>
        Intersects(min, max, out var enter, out var leave) && leave >= 0 ? Math.Max(enter, 0) : float.PositiveInfinity;

    /// <summary>Returns whether the infinite line crosses the box. Distances behind the ray's origin are negative.</summary>
    public bool Intersects(Vector3 min, Vector3 max, out float enter, out float leave)
    {
        var (toMin, toMax) = ((min - origin) * _inverse, (max - origin) * _inverse);
        (enter, leave) = (float.NegativeInfinity, float.PositiveInfinity);
        for (var axis = 0; axis < 3; axis++)
        {
            // If the line lies in the plane of a side, the distance is NaN, which fails all comparisons.
            var (low, high) = _inverse[axis] >= 0 ? (toMin[axis], toMax[axis]) : (toMax[axis], toMin[axis]);
            enter = low > enter ? low : enter;
            leave = high < leave ? high : leave;
        }

        return enter <= leave;
    }
}
