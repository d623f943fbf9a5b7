/*
 * Animates the character with six clips, each driven by a pose method that gets a pose and a time
 * running from 0 to 1. A pose method turns the time into a few factors with Motion, moves and
 * rotates the trunk bones by them, and then sets targets for the feet and hands. The weapon goes
 * through PoseWeapon, which normally also brings the right hand to the grip. AddClips registers
 * the pose methods and runs as the last step of Build.
 */
namespace Artwork;

internal sealed partial class BearKing
{
    /// <summary>The position of the weapon's grip while he stands.</summary>
    private static readonly Vector3 s_gripPosition = new(0.95f, 1.15f, 0.42f);

    /// <summary>
    /// The factors of the clips with Stop return to 0 at time 1, so these clips end in the pose
    /// they began with. Fall ends with its main factors at 1, which is why its clip holds the last
    /// pose.
    /// </summary>
    private void AddClips()
    {
        AddClip("stand", 3, ClipWrapMode.Loop, Stand);
        AddClip("run", 1.1f, ClipWrapMode.Loop, Walk);
        AddClip("attack", 1.3f, ClipWrapMode.Stop, Smash);
        AddClip("skill", 2, ClipWrapMode.Stop, Roar);
        AddClip("hit", 0.6f, ClipWrapMode.Stop, Flinch);
        AddClip("die", 1.8f, ClipWrapMode.Hold, Fall);
    }

    private void Stand(SkeletonPose pose, float time)
    {
        // The grip and the left hand below both rise by 0.02 times this value, so they stay level
        // with each other while he breathes.
        var breath = Motion.Wave(time);
        pose.Move(_hips, y: -0.03f + 0.015f * breath);
        pose.Rotate(_chest, x: 4 + 2 * breath);
        pose.Rotate(_cape, x: -2 - 3 * Motion.Wave(time, 0.2f));
        pose.Rotate(_head, x: -2 - 2 * breath, y: 14 * Motion.Wave(time, 0.3f));
        PlantFeet(pose);
        PoseWeapon(pose, s_gripPosition + new Vector3(0, 0.02f * breath, 0), 12);
        pose.Reach(_leftHand, new(-0.92f, 1.08f + 0.02f * breath, 0.22f), new(-0.5f, -0.3f, -1));
    }

    /// <summary>Sways from side to side like a heavy animal.</summary>
    private void Walk(SkeletonPose pose, float time)
    {
        var (swing, sway) = (Motion.Wave(time, 0.25f), Motion.Wave(time));
        // The cosine runs twice per cycle, once for each step: the hips are highest at times 0 and
        // 0.5, when the feet are furthest apart, and lowest at 0.25 and 0.75, when one foot passes
        // the other.
        pose.Move(_hips, x: -0.07f * sway, y: -0.08f + 0.05f * MathF.Cos(time * 2 * MathF.Tau));
        pose.Rotate(_hips, x: 5, y: 10 * swing, z: -5 * sway);
        // The chest turns against the hips, and the head makes up the difference: 10 - 18 + 8 = 0,
        // so he keeps looking ahead while his body twists.
        pose.Rotate(_chest, x: 8, y: -18 * swing, z: 6 * sway);
        pose.Rotate(_head, x: -8, y: 8 * swing);
        pose.Rotate(_cape, x: 8 + 5 * Motion.Wave(time * 2), y: -6 * swing);
        MoveFoot(pose, _leftFoot, time);
        // The right foot runs half a cycle behind. The remainder keeps its time below 1, as
        // MoveFoot expects: 0.7 becomes 0.2.
        MoveFoot(pose, _rightFoot, (time + 0.5f) % 1);
        PoseWeapon(pose, s_gripPosition + new Vector3(0, 0.12f + 0.05f * sway, 0.16f * swing), 24 + 8 * swing);
        pose.Reach(_leftHand, new(-0.92f, 1.14f, 0.16f - 0.42f * swing), new(-0.5f, -0.3f, -1));
    }

    /// <summary>Raises the weapon over his head and smashes it down in front of him.</summary>
    private void Smash(SkeletonPose pose, float time)
    {
        var up = Motion.Ease(time, (0, 0), (0.38f, 1), (0.48f, 1), (0.58f, 0));
        // The blow starts at 0.46, just before the raised pose begins to fade at 0.48, so the two
        // blend without a stop in between.
        var down = Motion.Ease(time, (0.46f, 0), (0.58f, 1), (0.74f, 1), (1, 0));
        pose.Move(_hips, y: -0.05f - 0.2f * down, z: -0.12f * up + 0.2f * down);
        pose.Rotate(_chest, x: -20 * up + 42 * down, y: 14 * up - 10 * down);
        pose.Rotate(_head, x: 6 * up - 26 * down);
        pose.Rotate(_cape, x: 18 * up - 12 * down);
        pose.Rotate(_jaw, x: 24 * (up + down));
        PlantFeet(pose, 0.28f);
        // The outer blend wins: with down at 1 the grip is at the low target, whatever up is. With
        // down at 0 only up decides between the standing grip and the point above his head.
        var grip = Vector3.Lerp(Vector3.Lerp(s_gripPosition, new(0.5f, 2.95f, -0.1f), up), new(0.32f, 1.1f, 1.2f), down);
        // The weapon leans 12 degrees at rest, -50 when raised and 96 at the end of the blow.
        PoseWeapon(pose, grip, 12 - 62 * up + 84 * down);
        pose.Reach(_leftHand, Vector3.Lerp(new(-0.92f, 1.1f, 0.22f), grip + new Vector3(-0.3f, -0.1f, 0), up + down),
            new(-0.8f, -0.6f, -0.4f));
    }

    /// <summary>Leans back and roars at the sky with open arms.</summary>
    private void Roar(SkeletonPose pose, float time)
    {
        var open = Motion.Ease(time, (0, 0), (0.25f, 1), (0.8f, 1), (1, 0));
        // Nine shakes fit in the clip. Scaling by open lets them grow and fade with the roar, so
        // there is no jerk at either end.
        var shake = open * MathF.Sin(time * 9 * MathF.Tau);
        pose.Move(_hips, y: -0.06f * open);
        pose.Rotate(_chest, x: 4 - 24 * open, z: 1.5f * shake);
        pose.Rotate(_head, x: -20 * open, y: 4 * shake);
        pose.Rotate(_jaw, x: 38 * open);
        PlantFeet(pose, 0.1f);
        PoseWeapon(pose, Vector3.Lerp(s_gripPosition, new(1.45f, 2.1f, 0.2f), open), 12 - 20 * open, -34 * open);
        pose.Reach(_leftHand, Vector3.Lerp(new(-0.92f, 1.08f, 0.22f), new(-1.5f, 2.05f, 0.25f), open), new(-0.3f, -1, -0.3f));
    }

    private void Flinch(SkeletonPose pose, float time)
    {
        var pain = Motion.Ease(time, (0, 0), (0.25f, 1), (1, 0));
        pose.Move(_hips, y: -0.06f * pain, z: -0.2f * pain);
        pose.Rotate(_chest, x: -16 * pain, y: 20 * pain);
        pose.Rotate(_head, x: 18 * pain, y: 24 * pain);
        pose.Rotate(_jaw, x: 26 * pain);
        PlantFeet(pose);
        PoseWeapon(pose, s_gripPosition + new Vector3(0.12f, 0.2f, -0.1f) * pain, 12 - 16 * pain);
        pose.Reach(_leftHand, Vector3.Lerp(new(-0.92f, 1.08f, 0.22f), new(-0.42f, 1.9f, 0.75f), pain), new(-1, -0.4f, -0.2f));
    }

    /// <summary>Sinks to his knees, drops the weapon and falls on his face.</summary>
    private void Fall(SkeletonPose pose, float time)
    {
        var knees = Motion.Ease(time, (0, 0), (0.4f, 1));
        // The fall starts only after the knees have reached the ground at 0.4, and the bounce
        // starts when the fall ends at 0.78.
        var down = Motion.Ease(time, (0.42f, 0), (0.78f, 1));
        var bounce = Motion.Ease(time, (0.78f, 0), (0.86f, 1), (0.95f, 0));
        pose.Move(_hips, y: -0.42f * knees - 0.14f * down + 0.05f * bounce, z: -0.1f * knees + 0.1f * down);
        pose.Rotate(_hips, x: 8 * knees + 74 * down);
        // The factor 1 - down takes the kneeling bend away again while he falls, so the chest is
        // straight when he lies.
        pose.Rotate(_chest, x: 18 * knees * (1 - down));
        pose.Rotate(_head, x: 26 * knees * (1 - down) - 36 * down, y: 30 * down);
        pose.Rotate(_jaw, x: 20 * knees);
        pose.Rotate(_cape, x: 14 * knees * (1 - down) - 15 * down);
        foreach (var (foot, side) in new[] { (_leftFoot, -1), (_rightFoot, 1) })
        {
            pose.Reach(foot, foot.Position + new Vector3(0.06f * side, 0.04f, -0.55f * knees - 0.35f * down),
                new(0.2f * side, -0.3f, 1));
            pose.SetRotation(foot, x: 70 * knees);
        }

        var drop = Motion.Ease(time, (0.2f, 0), (0.6f, 1));
        // The weapon has its own timing and leaves the hand while he is still sinking. It must not
        // be marked as held, because the right hand gets a separate target below. It ends almost
        // flat, at 88 degrees.
        PoseWeapon(pose, Vector3.Lerp(s_gripPosition, new(1.35f, 0.12f, 0.3f), drop), 12 + 76 * drop, 0, isHeld: false);
        // Kneeling brings the hands half of the way to the ground. They wait there until down
        // exceeds 0.5 and then follow it to the end, so the target never moves back.
        pose.Reach(_rightHand, Vector3.Lerp(s_gripPosition, new(1.05f, 0.26f, 1.1f), Math.Max(down, 0.5f * knees)), new(1, 0.3f, -0.3f));
        pose.Reach(_leftHand, Vector3.Lerp(new(-0.92f, 1.08f, 0.22f), new(-0.95f, 0.26f, 1.2f), Math.Max(down, 0.5f * knees)),
            new(-1, 0.3f, -0.3f));
    }

    /// <param name="forward">How far the left foot moves forward, and the right one back.</param>
    private void PlantFeet(SkeletonPose pose, float forward = 0.06f)
    {
        foreach (var (foot, side) in new[] { (_leftFoot, -1), (_rightFoot, 1) })
        {
            // The side is -1 for the left foot, so the default of 0.06 puts it 0.06 forward and
            // the right one 0.06 back.
            pose.Reach(foot, foot.Position + new Vector3(0.06f * side, 0, -forward * side), Vector3.UnitZ);
            pose.SetRotation(foot, y: 10 * side);
        }
    }

    /// <summary>Moves a foot for a step: it is on the ground for the first half of the time, then moves forward.</summary>
    private static void MoveFoot(SkeletonPose pose, Bone foot, float time)
    {
        const float stride = 0.46f;
        var lift = time < 0.5f ? 0 : MathF.Sin((time - 0.5f) * MathF.Tau);
        // On the ground the foot slides back evenly from 0.46 to -0.46, then a cosine brings it
        // forward again. Both formulas give -0.46 at 0.5, and the end at 1 matches the start at 0,
        // so the loop has no jump.
        var forward = time < 0.5f ? stride * (1 - 4 * time) : stride * -MathF.Cos((time - 0.5f) * MathF.Tau);
        pose.Reach(foot, foot.Position + new Vector3(0, 0.22f * lift, forward), Vector3.UnitZ);
        // The foot tilts one way while rising and the other way while sinking, and is level at
        // 0.75, the top of the step.
        pose.SetRotation(foot, x: 30 * lift * (0.75f - time) * 4);
    }

    /// <param name="x">The angle in degrees by which the weapon leans forward; <paramref name="z"/> is the angle to the left.</param>
    private void PoseWeapon(SkeletonPose pose, Vector3 position, float x, float z = 0, bool isHeld = true)
    {
        // The grip bone has no parent, so it doesn't follow the hand. Every pose method has to
        // place it, and the hand is then led to it.
        pose.SetPosition(_weaponGrip, position);
        pose.SetRotation(_weaponGrip, x, 0, z);
        if (!isHeld)
            return;

        pose.Reach(_rightHand, position + new Vector3(-0.06f, 0.12f, -0.04f), new(0.8f, -0.5f, -0.6f));
    }
}
