namespace Platform;

/// <summary>
/// Where one object stands during a clip: values at even distances in time, from its start to its end; one value stays, and none
/// leaves the object as it is.
/// </summary>
/// <param name="Target">The object's path below the playing one, or the name of one anywhere below it; empty is itself.</param>
internal sealed record ClipTrack(string Target, Vector3[] Positions, Quaternion[] Rotations, Vector3[] Scales);
