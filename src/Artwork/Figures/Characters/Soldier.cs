/*
 * Builds a spearman and his clips. Each clip turns its time into a few values, such as a strike
 * from -1 to 1, and passes them to a pose method. That method poses the body with the helpers of
 * Human, and then almost always calls HoldSpear and HoldShield, which must come last because the
 * arms hang from the chest. The spear is a bone of its own under the root, while the shield is
 * part of the left hand.
 */
namespace Artwork;

/// <summary>A foot soldier with helmet, spear and round shield.</summary>
internal sealed class Soldier : Human
{
    /// <summary>The length of the spear's shaft below and above the hand.</summary>
    private const float ShaftBelowHand = 1.1f;
    private const float ShaftAboveHand = 1.15f;

    /// <summary>The position of the hand on the spear, which stands upright beside him.</summary>
    private static readonly Vector3 s_gripPosition = new(0.4f, ShaftBelowHand, 0.12f);

    private readonly Bone _spear;

    /// <summary>
    /// The bone's height equals the length of shaft below it, so the spear stands on the ground in
    /// the bind pose.
    /// </summary>
    public Soldier() => _spear = AddBone("spear", Root, new(0.4f, ShaftBelowHand, 0.1f));

    public override void Build()
    {
        Dress(shirt: Paint.Cloth, skirt: Paint.DarkCloth, hem: Paint.Crest, sleeves: Paint.Cloth, trousers: Paint.DarkCloth, boots: Paint.Boots);
        AddHelmet();
        AddSpear();
        AddShield();
        AddClips();
    }

    private void AddHelmet()
    {
        Body.AddTube(Paint.Steel, 6,
            new Ring(Head, new(0, 1.575f, -0.01f), 0.165f, 0.175f, Shade: 0.85f),
            new Ring(Head, new(0, 1.71f, 0), 0.13f, 0.14f),
            new Ring(Head, new(0, 1.82f, 0), 0, Shade: 1.15f));
        Body.AddTube(Paint.Crest, 4,
            new Ring(Head, new(0, 1.78f, 0), 0.025f),
            new Ring(Head, new(0, 1.92f, -0.03f), 0.05f),
            new Ring(Head, new(0, 1.94f, -0.16f), 0));
    }

    private void AddSpear()
    {
        // The shaft reaches from the ground to 2.25 m, and the blade ends at 2.58 m.
        var (foot, top) = (_spear.Position - new Vector3(0, ShaftBelowHand, 0), _spear.Position + new Vector3(0, ShaftAboveHand, 0));
        Body.AddTube(Paint.Wood, 3, new Ring(_spear, foot, 0.026f), new Ring(_spear, top, 0.022f));
        Body.AddTube(Paint.Steel, 4,
            new Ring(_spear, top - new Vector3(0, 0.04f, 0), 0.02f, Shade: 0.8f),
            new Ring(_spear, top + new Vector3(0, 0.09f, 0), 0.06f, 0.025f),
            new Ring(_spear, top + new Vector3(0, 0.33f, 0), 0, Shade: 1.2f));
    }

    /// <summary>The shield is in front of the left hand and rotates with it.</summary>
    private void AddShield()
    {
        // The offset is baked into the mesh: the positions passed to HoldShield are those of the
        // hand, and the shield's center is 9 cm in front of it.
        var center = LeftHand.Position + new Vector3(-0.02f, 0.02f, 0.09f);
        // Eight corners on a circle, starting at the top. The negative angle leads away from the
        // body first: the third corner is at the far left.
        var rim = Enumerable.Range(0, 8).Select(i => MathF.SinCos(-MathF.Tau * i / 8))
            .Select(direction => center + new Vector3(direction.Sin, direction.Cos, 0) * 0.31f).ToArray();
        Body.AddPlate(Paint.Wood, Paint.Wood, LeftHand, center + new Vector3(0, 0, 0.05f), rim);
        // The layers are shallow cones, each in front of the previous one: their tips are at 0.05,
        // 0.08 and 0.12 m. The cloth's radius of 0.27 m leaves 4 cm of the wooden rim visible.
        Body.AddTube(Paint.Cloth, 8,
            new Ring(LeftHand, center + new Vector3(0, 0, 0.01f), 0.27f, Shade: 0.9f),
            new Ring(LeftHand, center + new Vector3(0, 0, 0.08f), 0, Shade: 1.1f));
        Body.AddTube(Paint.Crest, 6,
            new Ring(LeftHand, center + new Vector3(0, 0, 0.05f), 0.13f),
            new Ring(LeftHand, center + new Vector3(0, 0, 0.12f), 0, Shade: 1.1f));
    }

    private void AddClips()
    {
        // Time runs from 0 to 1 regardless of the seconds given here. Looping clips must end in
        // the pose in which they start.
        AddClip("stand", 2, ClipWrapMode.Loop, Stand);
        AddClip("walk", MarchCycleDuration, ClipWrapMode.Loop, March);
        // On the ground, a foot covers 0.92 m in 0.3 s, about 3.1 m/s. Changing the duration here
        // or the stride in Run changes that speed.
        AddClip("run", 0.6f, ClipWrapMode.Loop, Charge);
        AddClip("attack", 0.8f, ClipWrapMode.Stop, (pose, time) =>
            Thrust(pose, Motion.Ease(time, (0, 0), (0.3f, -0.6f), (0.45f, 1), (0.6f, 0.9f), (1, 0)), 0));
        AddClip("attack2", 0.9f, ClipWrapMode.Stop, (pose, time) =>
            Thrust(pose, Motion.Ease(time, (0, 0), (0.35f, -0.7f), (0.5f, 1), (1, 0)), 14));
        // Two thrusts in one clip: hits at 0.3 and 0.6, with the spear drawn back to -0.5 before
        // each.
        AddClip("skill", 1, ClipWrapMode.Stop, (pose, time) =>
            Thrust(pose, Motion.Ease(time, (0, 0), (0.2f, -0.5f), (0.3f, 1), (0.5f, -0.5f), (0.6f, 1.1f), (1, 0)), 0));
        AddClip("skill2", 1.2f, ClipWrapMode.Stop, Cheer);
        AddClip("skill3", 1, ClipWrapMode.Loop, Cheer);
        // Ends with the arm drawn back at -1, which is where "throw_atk" starts, so the two clips
        // join without a jump.
        AddClip("throw_idle", 0.5f, ClipWrapMode.Stop, (pose, time) => Throw(pose, Motion.Ease(time, (0, 0), (1, -1))));
        AddClip("throw_atk", 0.7f, ClipWrapMode.Stop, (pose, time) => Throw(pose, Motion.Ease(time, (0, -1), (0.35f, 1), (1, 0))));
        AddClip("dizzy", 1.4f, ClipWrapMode.Stop, Stagger);
        AddClip("die", 1.1f, ClipWrapMode.Hold, Die);
        // Eases in to 1, the value "idle_loop" holds and from which "idle_end" returns to 0. Keep
        // the three in step.
        AddClip("idle_pre", 0.6f, ClipWrapMode.Stop, (pose, time) => LeanOnSpear(pose, Interpolation.SmoothStep(0, 1, time), 0));
        AddClip("idle_loop", 2.4f, ClipWrapMode.Stop, (pose, time) => LeanOnSpear(pose, 1, Motion.Wave(time)));
        AddClip("idle_end", 0.6f, ClipWrapMode.Stop, (pose, time) => LeanOnSpear(pose, 1 - Interpolation.SmoothStep(0, 1, time), 0));
    }

    private void Stand(SkeletonPose pose, float time)
    {
        Breathe(pose, time);
        HoldSpear(pose, s_gripPosition);
        HoldShield(pose, new(-0.3f, 0.98f + 0.01f * Motion.Wave(time), 0.22f), -20);
    }

    private void March(SkeletonPose pose, float time)
    {
        pose.Rotate(Chest, x: 4);
        Walk(pose, time, MarchStride, 0.13f);
        var swing = Motion.Wave(time, 0.25f);
        // Lifts the grip by about 10 cm, so the end of the shaft clears the ground while he
        // marches.
        HoldSpear(pose, s_gripPosition + new Vector3(-0.04f, 0.1f + 0.015f * Motion.Wave(time * 2), 0.1f + 0.07f * swing), x: 10 + 4 * swing);
        HoldShield(pose, new(-0.33f, 1, 0.2f - 0.05f * swing), -30);
    }

    private void Charge(SkeletonPose pose, float time)
    {
        Run(pose, time);
        var swing = Motion.Wave(time, 0.25f);
        HoldSpear(pose, new(0.36f, 1.02f + 0.03f * Motion.Wave(time * 2), 0.14f + 0.1f * swing), x: 68);
        HoldShield(pose, new(-0.26f, 1.08f, 0.34f - 0.05f * swing), -12);
    }

    /// <param name="strike">From -1 (spear drawn back) to 1 (enemy hit).</param>
    /// <param name="downAngle">In degrees.</param>
    private void Thrust(SkeletonPose pose, float strike, float downAngle)
    {
        pose.Move(Hips, y: -0.09f, z: 0.12f * strike);
        pose.Rotate(Chest, x: 6 + 8 * strike, y: 22 - 45 * strike);
        // Turns against the chest to keep the face near the target: at a strike of 1, the chest is
        // at -23 degrees and the head adds 18.
        pose.Rotate(Head, y: -12 + 30 * strike);
        // The feet stay in a wide stance, left in front, while the hips shift by up to 12 cm with
        // the thrust; the knees take up the difference.
        PlantFoot(pose, LeftFoot, 0.26f, -0.04f);
        PlantFoot(pose, RightFoot, -0.3f, 0.05f);
        HoldSpear(pose, new(0.3f, 1.16f + 0.04f * strike, 0.05f + 0.42f * strike), x: 84 + downAngle);
        HoldShield(pose, new(-0.24f, 1.1f, 0.36f), -8);
    }

    /// <summary>Raises the spear to the sky, twice.</summary>
    private void Cheer(SkeletonPose pose, float time)
    {
        // Goes from 0 to 1 and back twice, with peaks at 0.25 and 0.75. It is 0 at both ends, so
        // the pose also works as a loop.
        var up = 0.5f - 0.5f * MathF.Cos(time * 2 * MathF.Tau);
        pose.Rotate(Chest, x: -6 * up);
        pose.Rotate(Head, x: -14 * up);
        PlantFeet(pose, 0.1f);
        HoldSpear(pose, s_gripPosition + new Vector3(0, 0.5f * up, 0.05f));
        HoldShield(pose, new(-0.36f, 1 + 0.2f * up, 0.24f), -30);
    }

    /// <param name="strike">From -1 (arm drawn back over the shoulder) to 1 (spear released).</param>
    private void Throw(SkeletonPose pose, float strike)
    {
        pose.Rotate(Chest, x: 10 * strike, y: -30 * strike);
        pose.Rotate(Head, y: 25 * strike);
        PlantFoot(pose, LeftFoot, 0.25f);
        PlantFoot(pose, RightFoot, -0.25f);
        // The spear stays in the hand for the whole movement, tilting from 68 to 88 degrees as the
        // arm comes forward.
        HoldSpear(pose, new(0.32f, 1.5f - 0.08f * strike, 0.05f + 0.45f * strike), x: 78 + 10 * strike);
        HoldShield(pose, new(-0.34f, 1.1f, 0.3f), -20);
    }

    private void Stagger(SkeletonPose pose, float time)
    {
        StaggerAfterHit(pose, time);
        HoldSpear(pose, s_gripPosition + new Vector3(0.03f, -0.1f, 0.06f), x: 8, z: 4 * Motion.Wave(time));
        HoldShield(pose, new(-0.36f, 0.86f, 0.12f), -55);
    }

    /// <summary>Falls on his back, while the spear drops beside him.</summary>
    private void Die(SkeletonPose pose, float time)
    {
        var back = Fall(pose, time);
        // The spear falls from 0.1 to 0.7, ahead of the back, which comes down from 0.25 to 0.8.
        // The right hand follows the spear's timing and the left hand the back's.
        var drop = Motion.Ease(time, (0.1f, 0), (0.7f, 1));
        // Lowers the bone from 1.1 to 0.05 m while the spear turns by 90 degrees, so it ends up
        // lying just above the ground.
        pose.SetPosition(_spear, s_gripPosition + new Vector3(0.22f * drop, (0.05f - ShaftBelowHand) * drop, -0.1f * drop));
        pose.SetRotation(_spear, x: 90 * drop, y: -24 * drop);
        pose.Reach(RightHand, Vector3.Lerp(s_gripPosition, new(0.62f, 0.09f, -0.55f), drop), new(1, -0.2f, -0.5f));
        pose.Reach(LeftHand, Vector3.Lerp(new(-0.3f, 0.98f, 0.22f), new(-0.6f, 0.12f, -0.5f), back), new(-1, -0.2f, -0.3f));
        // Starts at the shield angle of -20 degrees used in Stand, and tips the shield over as he
        // lands.
        pose.SetRotation(LeftHand, x: -86 * back, y: -20 * (1 - back));
    }

    private void LeanOnSpear(SkeletonPose pose, float ease, float side)
    {
        LookAround(pose, ease, side);
        // The spear keeps its place while the hand slides up by as much as 12 cm.
        HoldSpear(pose, s_gripPosition + new Vector3(-0.02f * ease, 0.12f * ease, 0.06f * ease), moveSpear: false);
        HoldShield(pose, new(-0.32f, 0.98f - 0.1f * ease, 0.2f), -20 - 15 * ease);
    }

    /// <summary>Holds the spear in the right hand. Without a rotation it is upright.</summary>
    /// <param name="moveSpear">Whether the spear moves with the hand. Otherwise the hand slides along the spear.</param>
    private void HoldSpear(SkeletonPose pose, Vector3 grip, float x = 0, float z = 0, bool moveSpear = true)
    {
        if (moveSpear)
            pose.SetPosition(_spear, grip);
        pose.SetRotation(_spear, x, 0, z);
        // The hand's bone is beside the shaft, not inside it. The last vector points the elbow
        // outwards, down and back.
        pose.Reach(RightHand, grip - new Vector3(0.03f, 0, 0.02f), new(0.4f, -0.7f, -0.6f));
    }

    /// <param name="yaw">The angle in degrees by which the shield faces to the right.</param>
    private void HoldShield(SkeletonPose pose, Vector3 position, float yaw)
    {
        pose.Reach(LeftHand, position, new(-0.8f, -0.6f, -0.4f));
        // The shield turns with this bone, so the angle is set separately from the arm's pose.
        pose.SetRotation(LeftHand, y: yaw);
    }
}
