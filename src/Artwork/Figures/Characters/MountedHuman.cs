/*
 * Seats the rider on the horse's trunk for each pose and leaves the arms and the weapon to
 * HoldWeapon. The base class calls PoseRider after it has posed the trunk, which is required
 * because seat, feet and rider points are computed from the trunk's current pose.
 */
namespace Artwork;

/// <summary>People who sit on their horse.</summary>
internal abstract class MountedHuman : HumanWithHorse
{
    protected sealed override void PoseRider(SkeletonPose pose, float time, float strike, float raise)
    {
        // The hips hang from the root, not from the horse, so they are moved to the saddle in each
        // pose. Their rotation isn't taken over: they don't tilt with the trunk when the horse
        // rears.
        pose.SetPosition(Hips, pose.TransformPoint(HorseBody, GetHorsePoint(0.36f, -0.06f)));
        pose.Rotate(Chest, x: 3 + 10 * strike - 8 * raise, y: -14 * strike);
        pose.Rotate(Head, x: -10 * raise, y: 10 * strike + 4 * Motion.Wave(time));
        foreach (var (foot, side) in new[] { (LeftFoot, -1), (RightFoot, 1) })
        {
            pose.Reach(foot, pose.TransformPoint(HorseBody, GetHorsePoint(-0.3f, 0.12f) + new Vector3(0.36f * side, 0, 0)), new(side, 0.2f, 1.4f));
            pose.SetRotation(foot, y: 12 * side);
        }

        HoldWeapon(pose, strike, raise);
    }

    /// <summary>
    /// Called last, when the chest that carries the arms is posed. Strike can slightly exceed 1, as
    /// in "skill", which reaches 1.1.
    /// </summary>
    protected abstract void HoldWeapon(SkeletonPose pose, float strike, float raise);

    /// <summary>A position beside the rider, which moves with the horse.</summary>
    protected Vector3 GetRiderPoint(SkeletonPose pose, float right, float up, float forward) =>
        pose.TransformPoint(HorseBody, GetHorsePoint(up, forward) + new Vector3(right, 0, 0));
}
