namespace Platform;

/// <summary>A ray with precomputed values for testing many boxes.</summary>
internal readonly struct PreparedRay(Vector3 origin, Vector3 direction)
{
    private readonly Vector3 _inverseDirection = Vector3.One / direction;

    /// <summary>Returns the distance at which the ray enters the box: 0 if it starts inside, infinite if it misses.</summary>
    public float GetDistanceToBox(Vector3 min, Vector3 max) =>
        IntersectsBox(min, max, out var enter, out var leave) && leave >= 0 ? Math.Max(enter, 0) : float.PositiveInfinity;

    /// <summary>Returns whether the infinite line crosses the box. Distances behind the ray's origin are negative.</summary>
    public bool IntersectsBox(Vector3 min, Vector3 max, out float entryDistance, out float exitDistance)
    {
        var (toMin, toMax) = ((min - origin) * _inverseDirection, (max - origin) * _inverseDirection);
        (entryDistance, exitDistance) = (float.NegativeInfinity, float.PositiveInfinity);
        for (var axis = 0; axis < 3; axis++)
        {
            // If the line lies in the plane of a side, the distance is NaN, which fails all comparisons.
            var (low, high) = _inverseDirection[axis] >= 0 ? (toMin[axis], toMax[axis]) : (toMax[axis], toMin[axis]);
            entryDistance = low > entryDistance ? low : entryDistance;
            exitDistance = high < exitDistance ? high : exitDistance;
        }

        return entryDistance <= exitDistance;
    }
}
