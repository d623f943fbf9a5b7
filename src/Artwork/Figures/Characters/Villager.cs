/*
 * Builds a civilian as one skinned body, with clothing and load chosen by two flags. Figure.Read
 * sets the flags before it calls Build, and changing them later has no effect on the body. Both
 * clips call SwingArms last, after Breathe or Walk.
 */
namespace Artwork;

/// <summary>A man with a straw hat, or a woman with a long skirt. Peddlers carry their goods on their backs.</summary>
internal sealed class Villager : Human
{
    public bool IsWoman { get; set; }

    public bool HasPack { get; set; }

    public override void Build()
    {
        Dress(shirt: Paint.Cloth, skirt: Paint.Cloth, hem: Paint.DarkCloth, sleeves: Paint.Linen, trousers: Paint.Leather, boots: Paint.Boots);
        if (IsWoman)
            AddSkirtAndScarf();
        else
            AddStrawHat();
        if (HasPack)
            AddPack();
        AddClip("stand", 2, ClipWrapMode.Loop, (pose, time) =>
        {
            Breathe(pose, time);
            SwingArms(pose, 0.1f * Motion.Wave(time));
        });
        AddClip("walk", 1, ClipWrapMode.Loop, (pose, time) =>
        {
            Walk(pose, time, stride: 0.3f, lift: 0.1f);
            SwingArms(pose, Motion.Wave(time, 0.25f));
        });
    }

    private void AddSkirtAndScarf()
    {
        // The bones two steps above the feet take 0.4 of the hem's weight and the hips keep 0.6,
        // so the skirt partly follows the legs.
        var (left, right) = (LeftFoot.Parent!.Parent, RightFoot.Parent!.Parent);
        Body.AddTube(Paint.Cloth, 8,
            new Ring(Hips, new(0, 0.16f, 0), 0.33f, 0.3f, LeftBone: left, RightBone: right, Weight: 0.4f, Shade: 0.75f),
            new Ring(Hips, new(0, 0.98f, 0), 0.18f, 0.14f, Chest));
        Body.AddTube(Paint.DarkCloth, 6,
            new Ring(Head, new(0, 1.4f, -0.05f), 0.16f, 0.13f, Chest, Shade: 0.85f),
            new Ring(Head, new(0, 1.58f, -0.04f), 0.145f, 0.14f),
            new Ring(Head, new(0, 1.7f, -0.02f), 0.11f, 0.13f, Shade: 1.1f),
            new Ring(Head, new(0, 1.74f, -0.02f), 0, Shade: 1.15f));
    }

    private void AddPack()
    {
        Body.AddBox(Paint.Wood, Chest, new(0, 1.22f, -0.34f), new(0.5f, 0.62f, 0.34f));
        // The rings differ only in x, so this roll lies crosswise. Its underside at 1.49 sinks
        // into the pack, whose top is at 1.53.
        Body.AddTube(Paint.Crest, 6,
            new Ring(Chest, new(-0.34f, 1.6f, -0.34f), 0.11f),
            new Ring(Chest, new(0.34f, 1.6f, -0.34f), 0.11f));
        Body.AddBox(Paint.Brass, Chest, new(0.3f, 1.12f, -0.4f), new(0.12f, 0.2f, 0.16f));
    }

    /// <summary>
    /// The hands move in opposite directions: a swing of 1 puts the right one at z 0.26 and the
    /// left one at -0.14.
    /// </summary>
    private void SwingArms(SkeletonPose pose, float swing)
    {
        pose.Reach(RightHand, new(0.33f, 0.86f, 0.06f + 0.2f * swing), new(0.6f, -0.6f, -0.8f));
        pose.Reach(LeftHand, new(-0.33f, 0.86f, 0.06f - 0.2f * swing), new(-0.6f, -0.6f, -0.8f));
    }
}
