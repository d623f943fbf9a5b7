/*
 * Builds a person from bones in the constructor, hangs tubes and patches on those bones in Dress,
 * and offers poses that subclasses use in their clips. Each pose method receives a time as a
 * fraction of its clip and changes the SkeletonPose it is given; the bones are the state that the
 * methods share. Hips and chest are posed first and the feet placed afterwards, because the legs
 * hang from the hips. Subclasses pose the arms last in the same way, since those hang from the
 * chest.
 */
namespace Artwork;

/// <summary>The base of all people: a skeleton, a dressed body, and movements that don't depend on what the hands hold.</summary>
/// <remarks>Heads and hands are large, since people are only seen from a distance.</remarks>
internal abstract class Human : Figure
{
    /// <summary>The duration of two steps in seconds.</summary>
    /// <remarks>With <see cref="MarchStride"/>, it matches the speed of all armies, 2.3 meters per second, so feet don't slide.</remarks>
    protected const float MarchCycleDuration = 0.625f;

    /// <summary>Half the length of a step in meters.</summary>
    protected const float MarchStride = 0.36f;

    protected Human()
    {
        // Positions are in the figure's space, not relative to the parent: the head is at 1.4 m,
        // not 1.4 m above the chest. X points to the figure's right, Y up and Z forward. Elbows
        // start slightly behind the arm and knees slightly in front of the leg, the way they bend.
        Root = AddBone("root", null, Vector3.Zero);
        Hips = AddBone("hips", Root, new(0, 0.84f, 0));
        Chest = AddBone("chest", Hips, new(0, 1.0f, 0));
        Head = AddBone("head", Chest, new(0, 1.4f, 0));
        RightHand = AddLimb("rightArm", Chest, new(0.25f, 1.33f, 0), new(0.29f, 1.06f, -0.02f), new(0.3f, 0.82f, 0.02f));
        LeftHand = AddLimb("leftArm", Chest, new(-0.25f, 1.33f, 0), new(-0.29f, 1.06f, -0.02f), new(-0.3f, 0.82f, 0.02f));
        RightFoot = AddLimb("rightLeg", Hips, new(0.11f, 0.84f, 0), new(0.12f, 0.46f, 0.02f), new(0.12f, 0.09f, 0));
        LeftFoot = AddLimb("leftLeg", Hips, new(-0.11f, 0.84f, 0), new(-0.12f, 0.46f, 0.02f), new(-0.12f, 0.09f, 0));
    }

    /// <summary>
    /// Weapons and horses hang from this bone rather than from a hand or the hips, so arm poses
    /// don't carry them along.
    /// </summary>
    protected Bone Root { get; }

    protected Bone Hips { get; }

    protected Bone Chest { get; }

    protected Bone Head { get; }

    protected Bone RightHand { get; }

    protected Bone LeftHand { get; }

    protected Bone RightFoot { get; }

    protected Bone LeftFoot { get; }

    /// <summary>
    /// Neighboring tubes overlap to hide their seams. The skirt ends at 0.97 m and the shirt starts
    /// at 0.93 m, and the wider belt covers both from 0.92 to 0.985 m. The head's last ring, at
    /// 1.63 m, is above the lower edge of the hat and the helmets.
    /// </summary>
    protected void Dress(Paint shirt, Paint skirt, Paint hem, Paint sleeves, Paint trousers, Paint boots)
    {
        // Two parents up from a foot is the upper leg. The lower rings of skirt and hem are tied
        // to both upper legs, so the cloth follows the steps.
        var (leftLeg, rightLeg) = (LeftFoot.Parent!.Parent, RightFoot.Parent!.Parent);
        Body.AddTube(skirt, 6,
            new Ring(Hips, new(0, 0.6f, 0), 0.26f, 0.24f, LeftBone: leftLeg, RightBone: rightLeg, Weight: 0.9f, Shade: 0.8f),
            new Ring(Hips, new(0, 0.97f, 0), 0.17f, 0.13f, Chest));
        Body.AddTube(hem, 6,
            new Ring(Hips, new(0, 0.56f, 0), 0.275f, 0.255f, LeftBone: leftLeg, RightBone: rightLeg, Weight: 0.9f, Shade: 0.75f),
            new Ring(Hips, new(0, 0.62f, 0), 0.265f, 0.245f, LeftBone: leftLeg, RightBone: rightLeg, Weight: 0.9f, Shade: 0.9f));
        Body.AddTube(Paint.Leather, 6,
            new Ring(Hips, new(0, 0.92f, 0), 0.2f, 0.16f, Chest, Shade: 0.8f),
            new Ring(Hips, new(0, 0.985f, 0), 0.19f, 0.15f, Chest));
        Body.AddTube(shirt, 6,
            new Ring(Chest, new(0, 0.93f, 0), 0.17f, 0.135f, Hips, Shade: 0.85f),
            new Ring(Chest, new(0, 1.2f, 0.01f), 0.235f, 0.16f),
            new Ring(Chest, new(0, 1.36f, 0), 0.2f, 0.12f, Shade: 1.08f),
            new Ring(Chest, new(0, 1.43f, 0), 0));
        foreach (var hand in new[] { RightHand, LeftHand })
            DressArm(hand, sleeves);
        foreach (var foot in new[] { RightFoot, LeftFoot })
            DressLeg(foot, trousers, boots);
        Body.AddTube(Paint.Skin, 6,
            new Ring(Head, new(0, 1.38f, 0), 0.07f, Shade: 0.75f),
            new Ring(Head, new(0, 1.5f, 0.02f), 0.12f, 0.125f),
            new Ring(Head, new(0, 1.63f, 0.01f), 0.125f, 0.13f));
        foreach (var side in new[] { -0.045f, 0.045f })
        {
            // Each eye is a diamond, 4 cm wide and 6 cm high. Its corners run clockwise as seen
            // from the front; keep that order when moving them.
            Body.AddPatch(Paint.Black, Head,
                OnFace(side - 0.02f, 1.53f), OnFace(side, 1.5f), OnFace(side + 0.02f, 1.53f), OnFace(side, 1.56f));
        }

        static Vector3 OnFace(float x, float y) => new(x, y, 0.132f);
    }

    protected void AddStrawHat() => Body.AddTube(Paint.Hay, 8,
        new Ring(Head, new(0, 1.6f, 0), 0.31f, Shade: 0.85f),
        new Ring(Head, new(0, 1.66f, 0), 0.16f),
        new Ring(Head, new(0, 1.78f, 0), 0.1f, Shade: 1.1f),
        new Ring(Head, new(0, 1.8f, 0), 0, Shade: 1.15f));

    /// <summary>Walks on the spot; the game moves the figure.</summary>
    /// <param name="stride">Half the length of a step.</param>
    /// <param name="lift">The height to which a foot is raised.</param>
    protected void Walk(SkeletonPose pose, float time, float stride, float lift)
    {
        // The hips bob twice per cycle, once for each step. A longer stride also lowers them more:
        // by 4.3 cm at 0.36 m and by 5.5 cm at 0.46 m.
        pose.Move(Hips, y: 0.022f * MathF.Cos(time * 2 * MathF.Tau) - stride * 0.12f);
        pose.Rotate(Hips, y: 7 * Motion.Wave(time, 0.25f), z: -2.5f * Motion.Wave(time));
        // The chest turns against the hips, whose 7 degrees it inherits, so about 5 degrees remain
        // in the opposite direction.
        pose.Rotate(Chest, y: -12 * Motion.Wave(time, 0.25f));
        MoveFoot(pose, RightFoot, time, stride, lift);
        // The left foot is half a cycle away from the right one. The remainder keeps its time
        // below 1, the range that MoveFoot expects.
        MoveFoot(pose, LeftFoot, (time + 0.5f) % 1, stride, lift);
    }

    /// <summary>Keeps a foot on the ground, regardless of the hips.</summary>
    protected static void PlantFoot(SkeletonPose pose, Bone foot, float forward = 0, float sideways = 0)
    {
        // The target starts from the foot's position in the bind pose, so moving the hips bends
        // the knee instead of lifting the foot. The rotation is then reset to keep the sole flat.
        pose.Reach(foot, foot.Position + new Vector3(sideways, 0, forward), Vector3.UnitZ);
        pose.SetRotation(foot);
    }

    /// <summary>Moves a foot for a step: it is on the ground for the first half of the time, then moves forward.</summary>
    /// <param name="kneeDirection">The direction in which the knee points: 1 is forward, -1 backward.</param>
    protected static void MoveFoot(SkeletonPose pose, Bone foot, float time, float stride, float lift, float kneeDirection = 1)
    {
        // On the ground the foot moves back at constant speed, from +stride at 0 to -stride at
        // 0.5, to match a figure that moves evenly. When marching, that is 0.72 m in 0.3125 s, or
        // 2.3 m/s. The cosine then brings it from -stride back to +stride at 1, so both halves and
        // the loop join without a jump.
        var forward = time < 0.5f ? stride * (1 - 4 * time) : stride * -MathF.Cos((time - 0.5f) * MathF.Tau);
        var up = time < 0.5f ? 0 : lift * MathF.Sin((time - 0.5f) * MathF.Tau);
        pose.Reach(foot, foot.Position + new Vector3(0, up, forward), Vector3.UnitZ * kneeDirection);
        // In the air the foot tilts one way, then the other: about 14 degrees at 0.625, 0 at 0.75
        // and -14 at 0.875. It is flat again when it lands.
        pose.SetRotation(foot, x: time < 0.5f ? 0 : 40 * MathF.Sin((time - 0.5f) * MathF.Tau) * (0.75f - time) * 4);
    }

    /// <summary>Adds an arm or a leg, and returns its hand or foot.</summary>
    protected Bone AddLimb(string name, Bone parent, Vector3 start, Vector3 middle, Vector3 end)
    {
        // The chain is always upper, lower, end. Dress, DressArm and DressLeg rely on this when
        // they climb from a hand or foot through its parents.
        var upper = AddBone(name + "Upper", parent, start);
        return AddBone(name + "End", AddBone(name + "Lower", upper, middle), end);
    }

    protected void PlantFeet(SkeletonPose pose, float spread)
    {
        // Left is negative X, so the spread is negated to move both feet outwards. With 0.05, they
        // stand 0.17 m from the middle.
        PlantFoot(pose, LeftFoot, 0.04f, -spread);
        PlantFoot(pose, RightFoot, -0.04f, spread);
    }

    protected void Breathe(SkeletonPose pose, float time)
    {
        var breath = Motion.Wave(time);
        pose.Move(Hips, y: -0.012f + 0.006f * breath);
        pose.Rotate(Chest, x: 1.5f * breath);
        // Undoes the tilt of the chest, so the head stays level while breathing.
        pose.Rotate(Head, x: -1.5f * breath, y: 4 * Motion.Wave(time, 0.3f));
        PlantFeet(pose, 0.05f);
    }

    protected void Run(SkeletonPose pose, float time)
    {
        pose.Rotate(Hips, x: 8);
        pose.Rotate(Chest, x: 10);
        // Takes back 12 of the 18 degrees by which hips and chest lean forward, so the runner
        // looks ahead. Walk then adds its own rotations to the same hips and chest.
        pose.Rotate(Head, x: -12);
        Walk(pose, time, 0.46f, 0.26f);
    }

    protected void StaggerAfterHit(SkeletonPose pose, float time)
    {
        // The two waves are a quarter of a cycle apart, so the body circles instead of swinging
        // along a line.
        var (aside, forward) = (Motion.Wave(time), Motion.Wave(time, 0.25f));
        pose.Move(Hips, x: 0.05f * aside, y: -0.05f, z: 0.04f * forward);
        pose.Rotate(Chest, x: 10 + 8 * forward, z: -10 * aside);
        pose.Rotate(Head, x: 12 + 10 * forward, z: -16 * aside);
        PlantFeet(pose, 0.08f);
    }

    /// <summary>Sinks to the knees and falls on the back. Returns how far the back has come down, from 0 to 1.</summary>
    protected float Fall(SkeletonPose pose, float time)
    {
        // The two phases overlap between 0.25 and 0.35, so the body doesn't pause on its knees. At
        // the end the hips have sunk by 0.72 m, from 0.84 to 0.12 m.
        var knees = Motion.Ease(time, (0, 0), (0.35f, 1));
        var back = Motion.Ease(time, (0.25f, 0), (0.8f, 1));
        pose.Move(Hips, y: -0.3f * knees - 0.42f * back, z: -0.1f * knees - 0.3f * back);
        pose.Rotate(Hips, x: -82 * back);
        // The forward lean grows with the knees and fades as the back goes down, so it is gone
        // when the body lies flat.
        pose.Rotate(Chest, x: 18 * knees * (1 - back));
        pose.Rotate(Head, x: 25 * knees * (1 - back), z: 14 * back);
        foreach (var (foot, side) in new[] { (LeftFoot, -1), (RightFoot, 1) })
        {
            // The feet slide forward by different distances, 0.2 m on the left and 0.36 m on the
            // right, so the legs don't lie in parallel.
            var position = foot.Position + new Vector3(0.08f * side, 0.01f, 0.28f + 0.08f * side) * back;
            pose.Reach(foot, position, new(0.5f * side * back, 1, 1));
            pose.SetRotation(foot, x: -50 * back, y: 25 * side * back);
        }

        return back;
    }

    /// <param name="ease">From 0 (standing at attention) to 1 (at ease).</param>
    /// <param name="side">The direction in which the figure looks, from -1 (left) to 1 (right).</param>
    protected void LookAround(SkeletonPose pose, float ease, float side)
    {
        pose.Move(Hips, x: 0.05f * ease, y: -0.02f);
        pose.Rotate(Chest, y: 10 * side, z: -4 * ease);
        // The head's turn comes on top of the chest's, so at a side of 1 the face is turned by 48
        // degrees.
        pose.Rotate(Head, x: -4 * ease, y: 38 * side);
        PlantFeet(pose, 0.05f);
    }

    private void DressArm(Bone hand, Paint sleeve)
    {
        var (lower, upper) = (hand.Parent!, hand.Parent!.Parent!);
        // Points to the body from either arm: -0.06 on the right, 0.06 on the left. It brings the
        // top of the sleeve to 0.19 m from the middle, where it runs into the shirt.
        var inwards = new Vector3(-0.06f * MathF.Sign(upper.Position.X), 0, 0);
        Body.AddTube(sleeve, 4,
            new Ring(upper, upper.Position + inwards + new Vector3(0, 0.1f, 0), 0, Shade: 1.1f),
            new Ring(upper, upper.Position + inwards / 2, 0.105f, Shade: 1.05f),
            new Ring(upper, lower.Position, 0.075f, 0.075f, lower, Shade: 0.8f));
        Body.AddTube(Paint.Skin, 4,
            new Ring(lower, lower.Position, 0.06f, 0.06f, upper, Shade: 0.9f),
            new Ring(hand, hand.Position - new Vector3(0, 0.05f, 0), 0.065f, 0.055f),
            new Ring(hand, hand.Position - new Vector3(0, 0.09f, 0), 0));
    }

    private void DressLeg(Bone foot, Paint trousers, Paint boots)
    {
        var (lower, upper) = (foot.Parent!, foot.Parent!.Parent!);
        // The trousers start at 0.74 m, hidden by the skirt, which reaches down to 0.6 m. The
        // boots start 2 cm above the knee and are slightly wider, so they cover the end of the
        // trousers.
        Body.AddTube(trousers, 4,
            new Ring(upper, upper.Position - new Vector3(0, 0.1f, 0), 0.08f, Shade: 0.7f),
            new Ring(upper, lower.Position, 0.085f, 0.085f, lower, Shade: 0.9f));
        Body.AddTube(boots, 4,
            new Ring(lower, lower.Position + new Vector3(0, 0.02f, 0), 0.09f, 0.09f, upper),
            new Ring(lower, foot.Position, 0.065f, 0.065f, foot, Shade: 0.9f));
        // The foot's bone is 0.09 m above the ground. The centers of the two wide rings are as
        // high as their second radius, 0.06 and 0.05 m, which puts the sole at about ground level.
        Body.AddTube(boots, 4,
            new Ring(foot, foot.Position + new Vector3(0, -0.03f, -0.09f), 0),
            new Ring(foot, foot.Position + new Vector3(0, -0.03f, -0.07f), 0.065f, 0.06f, Shade: 0.85f),
            new Ring(foot, foot.Position + new Vector3(0, -0.04f, 0.12f), 0.07f, 0.05f),
            new Ring(foot, foot.Position + new Vector3(0, -0.06f, 0.2f), 0));
    }
}
