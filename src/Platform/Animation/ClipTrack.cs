namespace Platform;

/// <summary>
/// Where one object stands during a clip: values at even distances in time, from its start to its end. One value stays all the
/// time; none leaves the object as it is.
/// </summary>
/// <param name="Target">The object's path below the playing one, or the name of one anywhere below it; empty is itself.</param>
internal sealed record ClipTrack(string Target, Vector3[] Positions, Quaternion[] Rotations, Vector3[] Scales)
{
    /// <param name="time">From 0 to 1.</param>
    public void Sample(float time, ref Pose pose)
    {
        if (Positions.Length > 0)
            pose.Position = At(Positions, time);
        if (Rotations.Length > 0)
            pose.Rotation = At(Rotations, time);
        if (Scales.Length > 0)
            pose.Scale = At(Scales, time);
    }

    private static Vector3 At(Vector3[] values, float time)
    {
        var (index, part) = Find(values.Length, time);
        return part == 0 ? values[index] : Vector3.Lerp(values[index], values[index + 1], part);
    }

    private static Quaternion At(Quaternion[] values, float time)
    {
        var (index, part) = Find(values.Length, time);
        return part == 0 ? values[index] : Quaternion.Lerp(values[index], values[index + 1], part);
    }

    private static (int Index, float Part) Find(int count, float time)
    {
        var place = time * (count - 1);
        var index = (int)place;
        return (index, place - index);
    }
}
