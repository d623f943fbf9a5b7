/*
 * Models an archer and animates the bow, its string and one loose arrow with three extra bones.
 * The constructor adds the bones, and Build attaches the surface to them and registers the clips,
 * whose callbacks pose the skeleton for a given time. Shooting clips go through Shoot, which times
 * the movement, and Aim, which poses it. The arrow is either in the quiver or on the string, so
 * each of these poses has to place it.
 */
namespace Artwork;

/// <summary>An archer with a hood, a long bow and a quiver.</summary>
internal sealed class Archer : StandardHuman
{
    private readonly Bone _bow;
    private readonly Bone _bowstring;
    private readonly Bone _arrow;

    public Archer()
    {
        _bow = AddBone("bow", LeftHand, LeftHand.Position);
        // Lies 0.16 behind the grip, level with the ends of the string, so the string is straight
        // at rest.
        _bowstring = AddBone("string", _bow, _bow.Position - new Vector3(0, 0, 0.16f));
        // Hangs from the root rather than the bow or chest, because it changes between the two.
        _arrow = AddBone("arrow", Root, new(0, 1, 0));
    }

    public override void Build()
    {
        Dress(shirt: Paint.Leather, skirt: Paint.Cloth, hem: Paint.Crest, sleeves: Paint.Cloth, trousers: Paint.DarkCloth, boots: Paint.Boots);
        AddHood();
        AddBow();
        AddArrows();
        AddCommonClips();
        AddCheerClip("skill2", 1.2f, ClipWrapMode.Stop);
        AddCheerClip("skill3", 1, ClipWrapMode.Loop);
        AddClip("attack", 1.2f, ClipWrapMode.Stop, (pose, time) => Shoot(pose, time, 12));
        AddClip("attack2", 1.35f, ClipWrapMode.Stop, (pose, time) => Shoot(pose, time, 24));
        AddClip("skill", 1.6f, ClipWrapMode.Stop, (pose, time) => Shoot(pose, time, 38));
        // Time serves as the raise and the pull stays 0, so the bow goes up without being drawn.
        AddClip("throw_idle", 0.5f, ClipWrapMode.Stop, (pose, time) => Aim(pose, time, 0, 12));
        AddClip("throw_atk", 1, ClipWrapMode.Stop, (pose, time) => Shoot(pose, time, 12));
    }

    protected override void PoseHands(SkeletonPose pose, float swing, float raise)
    {
        // Raise lifts this hand from 0.98 to 1.73, while swing moves the hands in opposite
        // directions.
        pose.Reach(LeftHand, new(-0.36f, 0.98f + 0.75f * raise, 0.14f - 0.08f * swing), new(-1, -0.5f, -0.6f));
        pose.SetRotation(_bow, x: 22 * (1 - raise), y: 12);
        pose.Reach(RightHand, new(0.34f, 0.86f + 0.7f * raise, 0.06f + 0.16f * swing), new(0.6f, -0.6f, -0.8f));
        PutArrowIntoQuiver(pose);
    }

    private void AddHood()
    {
        Body.AddTube(Paint.Cloth, 6,
            new Ring(Head, new(0, 1.37f, -0.02f), 0.19f, 0.17f, Chest, Shade: 0.85f),
            new Ring(Head, new(0, 1.56f, -0.04f), 0.15f, 0.15f),
            new Ring(Head, new(0, 1.7f, -0.02f), 0.13f, 0.14f, Shade: 1.1f),
            new Ring(Head, new(0, 1.79f, -0.12f), 0, Shade: 1.15f));
        Body.AddTube(Paint.Crest, 3, new Ring(Head, new(0.13f, 1.62f, -0.02f), 0.03f), new Ring(Head, new(0.2f, 1.95f, -0.2f), 0));
    }

    private void AddBow()
    {
        var grip = _bow.Position;
        Body.AddTube(Paint.Wood, 3, [.. new[] { (-0.72f, -0.16f), (-0.4f, 0.03f), (0, 0.07f), (0.4f, 0.03f), (0.72f, -0.16f) }
            .Select(point => new Ring(_bow, grip + new Vector3(0, point.Item1, point.Item2), 0.034f, Shade: 1.1f))]);
        // The ends belong to the bow and the middle to the string bone, so moving that one bone
        // bends the string into a V.
        Body.AddTube(Paint.Linen, 3,
            new Ring(_bow, grip + new Vector3(0, -0.7f, -0.16f), 0.009f),
            new Ring(_bowstring, _bowstring.Position, 0.009f),
            new Ring(_bow, grip + new Vector3(0, 0.7f, -0.16f), 0.009f));
    }

    private void AddArrows()
    {
        Body.AddTube(Paint.Leather, 4,
            new Ring(Chest, new(-0.1f, 0.95f, -0.2f), 0.06f, Shade: 0.7f),
            new Ring(Chest, new(0.14f, 1.42f, -0.24f), 0.085f, Shade: 0.9f));
        // Starts at the mouth of the quiver with a smaller radius, 0.07 instead of 0.085, so that
        // it sticks out of it.
        Body.AddTube(Paint.Crest, 4,
            new Ring(Chest, new(0.14f, 1.42f, -0.24f), 0.07f),
            new Ring(Chest, new(0.21f, 1.56f, -0.25f), 0.075f, Shade: 1.1f));
        // The shaft ends 0.36 behind its bone; Aim relies on this distance to put the end on the
        // string.
        Body.AddTube(Paint.Wood, 3,
            new Ring(_arrow, _arrow.Position - new Vector3(0, 0, 0.36f), 0.014f),
            new Ring(_arrow, _arrow.Position + new Vector3(0, 0, 0.4f), 0.014f));
        Body.AddTube(Paint.Steel, 3,
            new Ring(_arrow, _arrow.Position + new Vector3(0, 0, 0.36f), 0.03f),
            new Ring(_arrow, _arrow.Position + new Vector3(0, 0, 0.5f), 0));
    }

    /// <summary>Takes an arrow, draws the bow and shoots.</summary>
    /// <param name="elevation">In degrees above the horizon.</param>
    private void Shoot(SkeletonPose pose, float time, float elevation)
    {
        // The bow is up from 0.2 to 0.8. The draw lies within that span and ends with a quick
        // release from 0.62 to 0.66.
        var raised = Motion.Ease(time, (0, 0), (0.2f, 1), (0.8f, 1), (1, 0));
        var pull = Motion.Ease(time, (0.2f, 0), (0.55f, 1), (0.62f, 1), (0.66f, 0));
        Aim(pose, raised, pull, elevation);
        // Aim keeps the arrow on the string while the bow is fully raised, so this has to come
        // afterwards to take it away once it is shot.
        if (time > 0.66f)
            PutArrowIntoQuiver(pose);
    }

    private void Aim(SkeletonPose pose, float raise, float pull, float elevation)
    {
        pose.Move(Hips, y: -0.05f * raise);
        pose.Rotate(Hips, y: 30 * raise);
        // Chest and head each take 0.4 of the elevation, and the chest adds its turn to that of
        // the hips, 56 degrees in all.
        pose.Rotate(Chest, x: -elevation * 0.4f * raise, y: 26 * raise);
        pose.SetRotation(Head, x: -elevation * 0.4f * raise);
        PlantFoot(pose, LeftFoot, 0.2f * raise);
        PlantFoot(pose, RightFoot, -0.2f * raise, 0.04f);

        var (sin, cos) = MathF.SinCos(elevation * MathF.PI / 180);
        // A unit vector, forward and up. At 12 degrees it is about (0, 0.21, 0.98), which puts the
        // grip near (-0.1, 1.47, 0.6).
        var direction = new Vector3(0, sin, cos);
        var grip = new Vector3(-0.1f, 1.36f, 0.06f) + direction * 0.55f;
        pose.Reach(LeftHand, Vector3.Lerp(new(-0.36f, 0.98f, 0.14f), grip, raise), new(-1, -0.4f, 0));
        pose.SetRotation(_bow, x: float.Lerp(22, -elevation, raise));
        // The rest point of the string, carried along by the bow and drawn back by up to 0.42. The
        // left hand and the bow must be posed before this.
        var nock = pose.TransformPoint(_bow, _bowstring.Position) - direction * (0.42f * pull);
        pose.Reach(RightHand, Vector3.Lerp(new(0.34f, 0.86f, 0.06f), nock, raise), new(1, 0.1f, -0.6f));
        // The arrow is on the string only at full raise. Shoot doesn't pull before that, so the
        // string bone can stay at rest.
        if (raise < 1)
        {
            PutArrowIntoQuiver(pose);
            return;
        }

        pose.SetPosition(_bowstring, nock);
        pose.SetPosition(_arrow, nock + direction * 0.36f);
        pose.SetRotation(_arrow, x: -elevation);
    }

    private void PutArrowIntoQuiver(SkeletonPose pose)
    {
        // This point is near the middle of the quiver in the bind pose. It follows the chest, so
        // the chest must be posed first. The rotation turns the tip from forward to up.
        pose.SetPosition(_arrow, pose.TransformPoint(Chest, new(0.02f, 1.2f, -0.22f)));
        pose.SetRotation(_arrow, x: -90);
    }
}
