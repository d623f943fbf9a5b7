/*
 * Turns a mounted human into a general by adding a helmet, a cloak, a sword and a banner. The
 * constructor hangs the sword on the right hand and the banner on the horse, so each follows its
 * own carrier. Build adds the horse first, then the rider with his equipment, and finally the
 * clips. HoldWeapon sets both hands and the angles of sword and banner from the strike and raise
 * values it is given.
 */
namespace Artwork;

/// <summary>A general on a white horse, with a cloak, a sword and a tall banner that marks his army.</summary>
internal sealed class General : MountedHuman
{
    private readonly Bone _sword;
    private readonly Bone _banner;

    public General()
    {
        _sword = AddBone("sword", RightHand, RightHand.Position);
        // The pole belongs to the horse's body, so it stays upright when the rider leans or
        // strikes.
        _banner = AddBone("banner", HorseBody, GetHorsePoint(0.3f, -0.34f));
    }

    public override void Build()
    {
        AddHorse(Paint.Linen, Paint.Hay);
        AddHorseCloth();
        Dress(shirt: Paint.Brass, skirt: Paint.Cloth, hem: Paint.Crest, sleeves: Paint.DarkCloth, trousers: Paint.DarkSteel, boots: Paint.Boots);
        Body.AddTube(Paint.Brass, 6,
            new Ring(Head, new(0, 1.55f, -0.01f), 0.165f, 0.175f, Shade: 0.85f),
            new Ring(Head, new(0, 1.73f, 0), 0.13f, 0.14f),
            new Ring(Head, new(0, 1.84f, 0), 0, Shade: 1.15f));
        // The crest runs over the helmet from front to back: it rises to 1.98 and then falls to a
        // point behind the head.
        Body.AddTube(Paint.Crest, 4,
            new Ring(Head, new(0, 1.76f, 0.12f), 0.03f), new Ring(Head, new(0, 1.98f, 0), 0.04f, 0.08f),
            new Ring(Head, new(0, 1.86f, -0.2f), 0.04f, 0.07f), new Ring(Head, new(0, 1.62f, -0.24f), 0));
        AddCloak();
        AddSword();
        AddBanner();
        AddClips();
    }

    protected override void HoldWeapon(SkeletonPose pose, float strike, float raise)
    {
        // The hand rises for a strike in either direction, but moves forward or back by its sign:
        // 1 gives a forward offset of 0.6, and -1 gives -0.2.
        var position = GetRiderPoint(pose, 0.42f, 0.5f + 0.7f * raise + 0.45f * MathF.Abs(strike), 0.2f + 0.4f * strike);
        pose.Reach(RightHand, position, new(0.8f, -0.6f, -0.5f));
        // Positive and negative strikes have separate factors. Without a raise the angle is 25 at
        // rest, 80 at strike 1 and -45 at strike -1. A full raise without a strike holds the sword
        // at 0.
        pose.SetRotation(_sword, x: 25 * (1 - raise) + 55 * Math.Max(strike, 0) - 70 * Math.Max(-strike, 0));
        pose.Reach(LeftHand, GetRiderPoint(pose, -0.1f, 0.5f, 0.34f), new(-1, -0.5f, -0.3f));
        pose.SetRotation(_banner, x: -4);
    }

    private void AddCloak()
    {
        // The cloak has two layers, 0.01 apart, one for the outside and one for the lining.
        foreach (var (paint, back) in new[] { (Paint.Cloth, -0.2f), (Paint.DarkCloth, -0.19f) })
        {
            Vector3[] corners = [new(-0.2f, 1.4f, back + 0.06f), new(0.2f, 1.4f, back + 0.06f), new(0.36f, 0.7f, back - 0.34f), new(-0.36f, 0.7f, back - 0.34f)];
            // A patch faces one way, given by the order of its corners. The outer layer reverses
            // them to be seen from behind.
            Body.AddPatch(paint, Chest, paint == Paint.Cloth ? [.. corners.Reverse()] : corners);
        }
    }

    private void AddSword()
    {
        var grip = _sword.Position;
        Body.AddTube(Paint.Brass, 4, new Ring(_sword, grip + new Vector3(0, 0.07f, 0), 0.13f, 0.03f), new Ring(_sword, grip + new Vector3(0, 0.12f, 0), 0.13f, 0.03f));
        // The blade starts inside the guard, which covers heights from 0.07 to 0.12, so no gap
        // shows between them.
        Body.AddTube(Paint.Steel, 4, new Ring(_sword, grip + new Vector3(0, 0.1f, 0), 0.045f, 0.015f, Shade: 1.1f), new Ring(_sword, grip + new Vector3(0, 0.95f, 0), 0, Shade: 1.3f));
    }

    private void AddBanner()
    {
        var foot = _banner.Position;
        Body.AddTube(Paint.Wood, 3, new Ring(_banner, foot, 0.035f), new Ring(_banner, foot + new Vector3(0, 2.5f, 0), 0.028f));
        Body.AddTube(Paint.Brass, 4, new Ring(_banner, foot + new Vector3(0, 2.48f, 0), 0.06f), new Ring(_banner, foot + new Vector3(0, 2.72f, 0), 0, Shade: 1.2f));
        // Gives a point on the cloth by its distance from the pole and its height above the pole's
        // foot.
        Vector3 At(float along, float up) => foot + new Vector3(along, up, -0.04f);
        // The corner at 0.75 lies between two at 0.95, which cuts a notch into the free edge.
        Body.AddPlate(Paint.Cloth, Paint.Cloth, _banner, At(0.42f, 2.0f) + new Vector3(0, 0, -0.08f), At(0, 2.42f), At(0.95f, 2.38f), At(0.75f, 2), At(0.95f, 1.62f), At(0, 1.58f));
        foreach (var isBack in new[] { false, true })
        {
            Vector3[] emblem = [At(0.42f, 2.2f), At(0.6f, 2), At(0.42f, 1.8f), At(0.24f, 2)];
            // The cloth's center is at z -0.12 and its edge at -0.04. The shifts put the emblems
            // at -0.15 and -0.01, so each lies 0.03 outside the cloth. The one at the back has its
            // corners reversed to face the other way.
            var shift = new Vector3(0, 0, isBack ? 0.03f : -0.11f);
            Body.AddPatch(Paint.Crest, _banner, [.. (isBack ? emblem.AsEnumerable().Reverse() : emblem).Select(vertex => vertex + shift)]);
        }
    }
}
