namespace Platform;

/// <summary>
/// One object's animation in a clip. The values are evenly spaced from the clip's start to
/// its end. A single value is constant, and an empty array leaves the object unchanged.
/// </summary>
/// <param name="Target">
/// Path of the object below the animator's own object, or the name of any object below it. Empty for the animator's own object.
/// </param>
internal sealed record ClipTrack(string Target, Vector3[] Positions, Quaternion[] Rotations, Vector3[] Scales)
{
    /// <param name="time">From 0 to 1.</param>
    public void Sample(float time, ref Pose pose)
    {
        if (Positions.Length > 0)
            pose.Position = Interpolate(Positions, time);
        if (Rotations.Length > 0)
            pose.Rotation = Interpolate(Rotations, time);
        if (Scales.Length > 0)
            pose.Scale = Interpolate(Scales, time);
    }

    private static Vector3 Interpolate(Vector3[] values, float time)
    {
        var (index, fraction) = FindSegment(values.Length, time);
        return fraction == 0 ? values[index] : Vector3.Lerp(values[index], values[index + 1], fraction);
    }

    private static Quaternion Interpolate(Quaternion[] values, float time)
    {
        var (index, fraction) = FindSegment(values.Length, time);
        return fraction == 0 ? values[index] : Quaternion.Lerp(values[index], values[index + 1], fraction);
    }

    private static (int Index, float Fraction) FindSegment(int count, float time)
    {
        var position = time * (count - 1);
        var index = (int)position;
        return (index, position - index);
    }
}
