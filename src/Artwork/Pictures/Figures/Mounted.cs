namespace Artwork;

/// <summary>People who sit on their horse.</summary>
internal abstract class Mounted : Horseman
{
    protected sealed override void Sit(SkeletonPose posture, float time, float strike, float up)
    {
        posture.SetPosition(Hips, posture.PointOn(Trunk, OnHorse(0.36f, -0.06f)));
        posture.Rotate(Chest, x: 3 + 10 * strike - 8 * up, y: -14 * strike);
        posture.Rotate(Head, x: -10 * up, y: 10 * strike + 4 * Motion.Wave(time));
        foreach (var (foot, side) in new[] { (LeftFoot, -1), (RightFoot, 1) })
        {
            posture.Reach(foot, posture.PointOn(Trunk, OnHorse(-0.3f, 0.12f) + new Vector3(0.36f * side, 0, 0)), new(side, 0.2f, 1.4f));
            posture.SetRotation(foot, y: 12 * side);
        }

        HoldWeapon(posture, strike, up);
    }

    protected abstract void HoldWeapon(SkeletonPose posture, float strike, float up);

    /// <summary>A position beside the rider, which moves with the horse.</summary>
    protected Vector3 Beside(SkeletonPose posture, float right, float up, float forward) =>
        posture.PointOn(Trunk, OnHorse(up, forward) + new Vector3(right, 0, 0));
}
