namespace Platform;

/// <summary>A ray with what the test of many boxes needs again and again.</summary>
internal readonly struct RayPath(Vector3 origin, Vector3 direction)
{
    private readonly Vector3 _inverse = Vector3.One / direction;

    /// <summary>Where the ray is in the box first, 0 when it begins inside; infinite when it passes by.</summary>
    public float DistanceTo(Vector3 min, Vector3 max) =>
        Crosses(min, max, out var enter, out var leave) && leave >= 0 ? Math.Max(enter, 0) : float.PositiveInfinity;

    /// <summary>Whether the whole line crosses the box; the distances are negative for what lies behind the ray's origin.</summary>
    public bool Crosses(Vector3 min, Vector3 max, out float enter, out float leave)
    {
        var (one, other) = ((min - origin) * _inverse, (max - origin) * _inverse);
        (enter, leave) = (float.NegativeInfinity, float.PositiveInfinity);
        for (var axis = 0; axis < 3; axis++)
        {
            // A line within the plane of a side gives no number there, which no comparison takes.
            var (low, high) = _inverse[axis] >= 0 ? (one[axis], other[axis]) : (other[axis], one[axis]);
            enter = low > enter ? low : enter;
            leave = high < leave ? high : leave;
        }

        return enter <= leave;
    }
}
