namespace Artwork;

/// <summary>People on foot with the standard clips. Derived classes only pose the hands.</summary>
/// <remarks><see cref="Soldier"/> has clips of his own, since he moves his spear and his shield separately.</remarks>
internal abstract class StandardHuman : Human
{
    /// <summary>Poses the hands and what they carry.</summary>
    /// <param name="swing">How far the right arm swings forward and the left one back; from -1 to 1 while walking.</param>
    /// <param name="raise">From 0 (hanging arms) to 1 (raised to cheer).</param>
    protected abstract void PoseHands(SkeletonPose pose, float swing, float raise);

    protected void AddCommonClips(float marchCycleDuration = MarchCycleDuration, float marchStride = MarchStride)
    {
        AddClip("stand", 2, ClipWrapMode.Loop, (pose, time) =>
        {
            Breathe(pose, time);
            PoseHands(pose, 0.1f * Motion.Wave(time), 0);
        });
        AddClip("walk", marchCycleDuration, ClipWrapMode.Loop, (pose, time) =>
        {
            pose.Rotate(Chest, x: 4);
            Walk(pose, time, marchStride, marchStride * 0.36f);
            PoseHands(pose, Motion.Wave(time, 0.25f), 0.05f);
        });
        AddClip("run", 0.6f, ClipWrapMode.Loop, (pose, time) =>
        {
            Run(pose, time);
            PoseHands(pose, 1.6f * Motion.Wave(time, 0.25f), 0.15f);
        });
        AddClip("dizzy", 1.4f, ClipWrapMode.Stop, (pose, time) =>
        {
            StaggerAfterHit(pose, time);
            PoseHands(pose, Motion.Wave(time), 0);
        });
        AddClip("die", 1.1f, ClipWrapMode.Hold, (pose, time) =>
        {
            var back = Fall(pose, time);
            pose.Reach(RightHand, Vector3.Lerp(new(0.34f, 0.9f, 0.1f), new(0.62f, 0.1f, -0.55f), back), new(1, -0.2f, -0.5f));
            pose.Reach(LeftHand, Vector3.Lerp(new(-0.34f, 0.9f, 0.1f), new(-0.6f, 0.12f, -0.5f), back), new(-1, -0.2f, -0.3f));
        });
        AddIdleClip("idle_pre", 0.6f, static time => (Interpolation.SmoothStep(0, 1, time), 0));
        AddIdleClip("idle_loop", 2.4f, static time => (1, Motion.Wave(time)));
        AddIdleClip("idle_end", 0.6f, static time => (1 - Interpolation.SmoothStep(0, 1, time), 0));
    }

    protected void AddCheerClip(string name, float seconds, ClipWrapMode wrapMode) => AddClip(name, seconds, wrapMode, (pose, time) =>
    {
        var up = 0.5f - 0.5f * MathF.Cos(time * 2 * MathF.Tau);
        pose.Rotate(Chest, x: -6 * up);
        pose.Rotate(Head, x: -14 * up);
        PlantFeet(pose, 0.1f);
        PoseHands(pose, 0, up);
    });

    private void AddIdleClip(string name, float seconds, Func<float, (float Ease, float Side)> getLook) =>
        AddClip(name, seconds, ClipWrapMode.Stop, (pose, time) =>
        {
            var (ease, side) = getLook(time);
            LookAround(pose, ease, side);
            PoseHands(pose, 0.2f * ease, 0);
        });
}
