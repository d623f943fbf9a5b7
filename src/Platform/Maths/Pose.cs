namespace Platform;

/// <summary>Local position, rotation and scale of an object.</summary>
internal record struct Pose(Vector3 Position, Quaternion Rotation, Vector3 Scale)
{
    public static Pose Lerp(in Pose from, in Pose to, float amount) => new(
        Vector3.Lerp(from.Position, to.Position, amount),
        Quaternion.Lerp(from.Rotation, to.Rotation, amount),
        Vector3.Lerp(from.Scale, to.Scale, amount));
}
