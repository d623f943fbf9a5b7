/*
 * Assembles a mounted lancer: the constructors create the bones, then Build attaches the horse,
 * clothes and lance to them and adds the clips. While a clip is posed, HoldWeapon computes one
 * grip point beside the rider, places the lance there and makes the right hand reach for it, so
 * hand and lance stay together.
 */
namespace Artwork;

/// <summary>A rider with a lance and a pennant.</summary>
internal sealed class Rider : MountedHuman
{
    private readonly Bone _lance;

    /// <summary>
    /// The base constructors have already run, so Root exists here.
    /// </summary>
    public Rider() => _lance = AddBone("lance", Root, new(0.42f, 1.5f, 0.1f));

    public override void Build()
    {
        AddHorse(Paint.Fur, Paint.Black);
        AddHorseCloth();
        Dress(shirt: Paint.Steel, skirt: Paint.DarkCloth, hem: Paint.Crest, sleeves: Paint.Cloth, trousers: Paint.DarkSteel, boots: Paint.Boots);
        Body.AddTube(Paint.Steel, 6,
            new Ring(Head, new(0, 1.55f, -0.01f), 0.16f, 0.17f, Shade: 0.85f),
            new Ring(Head, new(0, 1.72f, 0), 0.12f, 0.13f),
            new Ring(Head, new(0, 1.84f, 0), 0, Shade: 1.15f));
        Body.AddTube(Paint.Crest, 3, new Ring(Head, new(0, 1.8f, 0), 0.03f), new Ring(Head, new(0, 2.02f, -0.1f), 0.06f), new Ring(Head, new(0, 1.86f, -0.3f), 0));
        AddLance();
        AddClips();
    }

    protected override void HoldWeapon(SkeletonPose pose, float strike, float raise)
    {
        // The lance is fully leveled from a strike of 0.5 in either direction, so it stays level
        // while drawn back and when it hits. The small strikes of up to 0.04 while riding level it
        // by 8 percent at most.
        var level = Math.Min(MathF.Abs(strike) * 2, 1);
        // Blends from the carrying grip, which rises by 0.45 m when raised, to the fighting grip,
        // which moves from 0.22 m behind the horse's center at a strike of -0.8 to 0.5 m before it
        // at 1.
        var grip = Vector3.Lerp(
            GetRiderPoint(pose, 0.42f, 0.55f + 0.45f * raise, 0.16f), GetRiderPoint(pose, 0.36f, 0.68f, 0.1f + 0.4f * strike), level);
        pose.SetPosition(_lance, grip);
        // Leans forward by 14 degrees at rest, is upright when raised, and points just below the
        // horizontal at 92 degrees.
        pose.SetRotation(_lance, x: float.Lerp(14 * (1 - raise), 92, level));
        pose.Reach(RightHand, grip, new(0.6f, -0.7f, -0.5f));
        pose.Reach(LeftHand, GetRiderPoint(pose, -0.1f, 0.5f, 0.34f), new(-1, -0.5f, -0.3f));
    }

    private void AddLance()
    {
        var grip = _lance.Position;
        // Everything is placed relative to the bone, which is the point where the hand holds the
        // lance and around which it turns. The steel tip starts 4 cm below the end of the shaft to
        // hide the joint.
        Body.AddTube(Paint.Wood, 3, new Ring(_lance, grip - new Vector3(0, 0.9f, 0), 0.032f), new Ring(_lance, grip + new Vector3(0, 1.5f, 0), 0.024f));
        Body.AddTube(Paint.Steel, 3, new Ring(_lance, grip + new Vector3(0, 1.46f, 0), 0.055f), new Ring(_lance, grip + new Vector3(0, 1.8f, 0), 0, Shade: 1.2f));
        Body.AddPlate(Paint.Cloth, Paint.Cloth, _lance, grip + new Vector3(0.03f, 1.24f, -0.2f),
            grip + new Vector3(0, 1.42f, 0), grip + new Vector3(0, 1.24f, -0.6f), grip + new Vector3(0, 1.06f, 0));
    }
}
