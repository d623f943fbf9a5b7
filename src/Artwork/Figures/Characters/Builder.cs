/*
 * Dresses a standard human as a builder, models his hammer and registers his clips. The
 * constructor hangs the hammer bone on the right hand, and Build adds the shapes and clips. Three
 * of the clips share Strike and differ in the height and strength of the blow, while PoseHands
 * supplies the hands and the hammer for poses of the base class.
 */
namespace Artwork;

/// <summary>A builder with a straw hat, an apron and a heavy hammer.</summary>
internal sealed class Builder : StandardHuman
{
    /// <summary>
    /// A child of the right hand, so it moves along with it, and the poses only have to set its
    /// rotation.
    /// </summary>
    private readonly Bone _hammer;

    public Builder() => _hammer = AddBone("hammer", RightHand, RightHand.Position);

    public override void Build()
    {
        Dress(shirt: Paint.Linen, skirt: Paint.Cloth, hem: Paint.Leather, sleeves: Paint.Linen, trousers: Paint.Leather, boots: Paint.Boots);
        AddStrawHat();
        var grip = _hammer.Position;
        // The handle lies along z, from 0.14 behind the grip to 0.5 in front of it, where the
        // hammer's head sits. Rotating the bone around x therefore swings the head up or down.
        Body.AddTube(Paint.Wood, 3, new Ring(_hammer, grip - new Vector3(0, 0, 0.14f), 0.026f), new Ring(_hammer, grip + new Vector3(0, 0, 0.5f), 0.026f));
        Body.AddBox(Paint.DarkSteel, _hammer, grip + new Vector3(0, 0, 0.5f), new(0.12f, 0.3f, 0.14f));

        // Builders stroll: the game moves them at half a meter per second.
        AddCommonClips(1.3f, 0.16f);
        AddClip("attack", 0.8f, ClipWrapMode.Stop, (pose, time) => Strike(pose, time, 0.75f, 1));
        AddClip("skill", 0.9f, ClipWrapMode.Stop, (pose, time) => Strike(pose, time, 0.35f, 1));
        AddClip("skill2", 1.1f, ClipWrapMode.Stop, (pose, time) => Strike(pose, time, 0.95f, 0.6f));
        AddCheerClip("skill3", 1, ClipWrapMode.Loop);
    }

    protected override void PoseHands(SkeletonPose pose, float swing, float raise)
    {
        pose.Reach(RightHand, new(0.33f, 0.96f + 0.7f * raise, 0.14f + 0.14f * swing), new(0.6f, -0.7f, -0.7f));
        pose.SetRotation(_hammer, x: -50);
        pose.Reach(LeftHand, new(-0.33f, 0.88f + 0.6f * raise, 0.06f - 0.16f * swing), new(-0.6f, -0.6f, -0.8f));
    }

    private void Strike(SkeletonPose pose, float time, float hitHeight, float strength)
    {
        // The arm is highest at 0.4 and hits at 0.55. The small peak of 0.12 at 0.62 is the
        // rebound.
        var up = strength * Motion.Ease(time, (0, 0), (0.4f, 1), (0.55f, 0), (0.62f, 0.12f), (0.7f, 0), (1, 0));
        // The lower the target, the deeper he bends: 0.35 gives 0.65, and 0.75 gives 0.25. The
        // limit keeps the bend at 0 for targets above 1.
        var bow = 1 - Math.Min(hitHeight, 1);
        pose.Move(Hips, y: -0.1f - 0.2f * bow, z: -0.12f * bow);
        pose.Rotate(Hips, x: 18 * bow);
        pose.Rotate(Chest, x: 12 + 30 * bow - 26 * up, y: -8 + 18 * up);
        pose.Rotate(Head, x: 10 * bow + 14 * up);
        PlantFoot(pose, LeftFoot, 0.2f, -0.04f);
        PlantFoot(pose, RightFoot, -0.18f, 0.06f);
        pose.Reach(RightHand, Vector3.Lerp(new(0.12f, hitHeight + 0.08f, 0.46f), new(0.3f, 1.72f, 0.05f), up), new(1, 0, -0.5f));
        // A weaker strike also lifts the hammer less: at strength 0.6 the angle peaks at 12 - 0.6
        // * 117, about -58 degrees, instead of -105.
        pose.SetRotation(_hammer, x: float.Lerp(12, -105, up));
        pose.Reach(LeftHand, new(-0.16f, hitHeight, 0.5f), new(-1, 0.2f, -0.2f));
    }
}
