namespace Platform;

/// <summary>
/// One object's animation in a clip. The values are evenly spaced from the clip's start to
/// its end. A single value is constant, and an empty array leaves the object unchanged.
/// </summary>
/// <param name="TargetPath">
/// Path of the object below the animator's own object, or the name of any object below it. Empty for the animator's own object.
/// </param>
internal sealed record ClipTrack(string TargetPath, Vector3[] Positions, Quaternion[] Rotations, Vector3[] Scales)
{
    /// <param name="progress">From 0 to 1.</param>
    public void Sample(float progress, ref Pose pose)
    {
        if (Positions.Length > 0)
            pose.Position = Interpolate(Positions, progress);
        if (Rotations.Length > 0)
            pose.Rotation = Interpolate(Rotations, progress);
        if (Scales.Length > 0)
            pose.Scale = Interpolate(Scales, progress);
    }

    private static Vector3 Interpolate(Vector3[] values, float progress)
    {
        var (index, fraction) = FindSegment(values.Length, progress);
        return fraction == 0 ? values[index] : Vector3.Lerp(values[index], values[index + 1], fraction);
    }

    private static Quaternion Interpolate(Quaternion[] values, float progress)
    {
        var (index, fraction) = FindSegment(values.Length, progress);
        return fraction == 0 ? values[index] : Quaternion.Lerp(values[index], values[index + 1], fraction);
    }

    private static (int Index, float Fraction) FindSegment(int valueCount, float progress)
    {
        var position = progress * (valueCount - 1);
        var index = (int)position;
        return (index, position - index);
    }
}
