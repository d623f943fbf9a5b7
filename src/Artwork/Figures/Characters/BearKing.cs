/*
 * Creates the bones of the figure and the shapes that hang on them. The constructor adds the
 * bones, and Build then adds the trunk, head, limbs and armor to Body, followed by the clips that
 * move the same bones. Bones and rings use the same coordinates, measured from the figure's origin
 * and not from the parent bone, so a shape can be placed by a bone's Position plus an offset.
 * Limbs are known by their end bone only, and the methods reach the other two bones through
 * Parent.
 */
namespace Artwork;

/// <summary>An upright bear, as tall as a house, with armor and a crown. His weapon is attached to the bone "Point001".</summary>
internal sealed partial class BearKing : Figure
{
    /// <summary>
    /// Used for the large shapes: trunk, head and belt. Smaller parts pass lower numbers
    /// themselves.
    /// </summary>
    private const int TubeSides = 10;

    private readonly Bone _root;
    private readonly Bone _hips;
    private readonly Bone _chest;
    private readonly Bone _head;
    private readonly Bone _jaw;
    private readonly Bone _cape;
    /// <summary>
    /// The end of a chain made by AddLimb: its parent is the lower bone and its grandparent the
    /// upper one. The other hand and the feet work the same way.
    /// </summary>
    private readonly Bone _rightHand;
    private readonly Bone _leftHand;
    private readonly Bone _rightFoot;
    private readonly Bone _leftFoot;

    /// <summary>The game attaches the weapon here. This bone has no parent so that the game finds it.</summary>
    private readonly Bone _weaponGrip;

    /// <summary>
    /// Parents come before their children because AddBone takes the parent bone. A position is
    /// absolute: the chest is at height 1.5, not 1.5 above the hips.
    /// </summary>
    public BearKing()
    {
        _root = AddBone("Bone011", null, Vector3.Zero);
        _hips = AddBone("hips", _root, new(0, 1.05f, 0));
        _chest = AddBone("chest", _hips, new(0, 1.5f, 0));
        _head = AddBone("head", _chest, new(0, 2.4f, 0.16f));
        _jaw = AddBone("jaw", _head, new(0, 2.5f, 0.34f));
        _cape = AddBone("cape", _chest, new(0, 2.3f, -0.44f));
        // The left limbs repeat the numbers of the right ones with x negated. Change both together
        // to keep him symmetric, because the clips and shapes mirror their offsets by a sign.
        _rightHand = AddLimb("rightArm", _chest, new(0.6f, 2.1f, 0), new(0.82f, 1.58f, -0.04f), new(0.86f, 1.04f, 0.1f));
        _leftHand = AddLimb("leftArm", _chest, new(-0.6f, 2.1f, 0), new(-0.82f, 1.58f, -0.04f), new(-0.86f, 1.04f, 0.1f));
        _rightFoot = AddLimb("rightLeg", _hips, new(0.3f, 1.02f, 0), new(0.35f, 0.58f, 0.1f), new(0.35f, 0.14f, 0));
        _leftFoot = AddLimb("leftLeg", _hips, new(-0.3f, 1.02f, 0), new(-0.35f, 0.58f, 0.1f), new(-0.35f, 0.14f, 0));
        // This needs the finished right hand, since it starts from its position: (0.86, 0.94,
        // 0.16). The clips replace that position through PoseWeapon.
        _weaponGrip = AddBone("Point001", null, _rightHand.Position + new Vector3(0, -0.1f, 0.06f));
    }

    public override void Build()
    {
        AddTrunk();
        AddHead();
        // The end bone is enough here, because AddArm and AddLeg find the upper and lower bones
        // from it.
        foreach (var hand in new[] { _rightHand, _leftHand })
            AddArm(hand);
        foreach (var foot in new[] { _rightFoot, _leftFoot })
            AddLeg(foot);
        AddArmor();
        AddClips();
    }

    private void AddTrunk()
    {
        // Two steps up from a foot is the upper leg bone. The lowest rings of the trunk are tied
        // to both of these bones, so the trunk's lower edge follows the thighs when he walks.
        var (leftLeg, rightLeg) = (_leftFoot.Parent!.Parent, _rightFoot.Parent!.Parent);
        // The rings go from bottom to top. Around the waist the chest takes over gradually: its
        // share is 0.2 at height 1.2, then 0.6 where the hips keep 0.4, and from 1.85 on the hips
        // have none. A hard change would fold the surface when the chest bends.
        Body.AddTube(Paint.Fur, TubeSides,
            new Ring(_hips, new(0, 0.72f, 0), 0.36f, 0.32f, LeftBone: leftLeg, RightBone: rightLeg, Weight: 0.4f, Shade: 0.62f),
            new Ring(_hips, new(0, 0.92f, 0), 0.56f, 0.5f, LeftBone: leftLeg, RightBone: rightLeg, Weight: 0.25f, Shade: 0.76f),
            new Ring(_hips, new(0, 1.2f, 0.05f), 0.63f, 0.6f, _chest, Weight: 0.2f, Shade: 0.86f),
            new Ring(_chest, new(0, 1.5f, 0.06f), 0.64f, 0.6f, _hips, Weight: 0.4f, Shade: 0.94f),
            new Ring(_chest, new(0, 1.85f, 0.02f), 0.68f, 0.54f),
            new Ring(_chest, new(0, 2.14f, -0.03f), 0.62f, 0.47f, Shade: 1.08f),
            new Ring(_chest, new(0, 2.36f, -0.03f), 0.4f, 0.38f, _head, Weight: 0.3f, Shade: 1.1f),
            new Ring(_head, new(0, 2.5f, 0.02f), 0.26f, 0.28f, Shade: 1));

        // The light belly, and the short tail.
        Body.AddTube(Paint.Linen, 8,
            new Ring(_hips, new(0, 0.96f, 0.34f), 0.2f, 0.2f, Shade: 0.75f),
            new Ring(_hips, new(0, 1.22f, 0.43f), 0.42f, 0.3f, _chest, Weight: 0.2f, Shade: 0.9f),
            new Ring(_chest, new(0, 1.52f, 0.44f), 0.44f, 0.3f, _hips, Weight: 0.4f),
            new Ring(_chest, new(0, 1.82f, 0.37f), 0.34f, 0.27f, Shade: 1.05f),
            new Ring(_chest, new(0, 2.06f, 0.24f), 0.1f, 0.2f, Shade: 1.05f));
        // A last ring with radius 0 closes a tube in a point. The other shapes use the same way to
        // make tips and closed ends.
        Body.AddTube(Paint.DarkFur, 6,
            new Ring(_hips, new(0, 1.0f, -0.42f), 0.13f, 0.13f), new Ring(_hips, new(0, 1.08f, -0.62f), 0.11f, 0.11f),
            new Ring(_hips, new(0, 1.1f, -0.72f), 0));
    }

    private void AddHead()
    {
        // This tube runs from the back of the head to the front, not upwards, and has a ring with
        // radius 0 at both ends, so it is closed.
        Body.AddTube(Paint.Fur, TubeSides,
            new Ring(_head, new(0, 2.56f, -0.16f), 0),
            new Ring(_head, new(0, 2.58f, -0.1f), 0.24f, 0.22f, Shade: 0.9f),
            new Ring(_head, new(0, 2.6f, 0.08f), 0.36f, 0.31f),
            new Ring(_head, new(0, 2.59f, 0.26f), 0.33f, 0.29f, Shade: 1.05f),
            new Ring(_head, new(0, 2.56f, 0.4f), 0.2f, 0.19f, Shade: 1.02f),
            new Ring(_head, new(0, 2.54f, 0.44f), 0));
        Body.AddTube(Paint.Linen, 8,
            new Ring(_head, new(0, 2.55f, 0.34f), 0.19f, 0.15f, Shade: 0.85f),
            new Ring(_head, new(0, 2.54f, 0.54f), 0.14f, 0.11f, Shade: 0.95f),
            new Ring(_head, new(0, 2.54f, 0.66f), 0.1f, 0.08f),
            new Ring(_head, new(0, 2.54f, 0.68f), 0));
        Body.AddTube(Paint.Black, 6,
            new Ring(_head, new(0, 2.6f, 0.62f), 0.075f, 0.05f), new Ring(_head, new(0, 2.59f, 0.71f), 0.05f, 0.035f),
            new Ring(_head, new(0, 2.58f, 0.72f), 0));
        // These rings belong to the jaw bone, while the muzzle above belongs to the head. That is
        // what opens the mouth when a clip rotates the jaw.
        Body.AddTube(Paint.DarkFur, 6,
            new Ring(_jaw, new(0, 2.47f, 0.3f), 0.15f, 0.06f, Shade: 0.8f), new Ring(_jaw, new(0, 2.45f, 0.56f), 0.09f, 0.045f, Shade: 0.9f),
            new Ring(_jaw, new(0, 2.46f, 0.62f), 0));
        foreach (var side in new[] { -1, 1 })
        {
            Body.AddTube(Paint.DarkFur, 6,
                new Ring(_head, new(side * 0.24f, 2.8f, 0.06f), 0.1f, 0.05f, Shade: 0.9f),
                new Ring(_head, new(side * 0.29f, 2.94f, 0.05f), 0.1f, 0.05f), new Ring(_head, new(side * 0.3f, 3.01f, 0.05f), 0));
            Body.AddTube(Paint.Brass, 6,
                new Ring(_head, new(side * 0.15f, 2.68f, 0.37f), 0.045f, 0.045f, Shade: 1.3f),
                new Ring(_head, new(side * 0.155f, 2.68f, 0.425f), 0.03f, 0.03f, Shade: 1.5f),
                new Ring(_head, new(side * 0.155f, 2.68f, 0.43f), 0));
            // The teeth stand on the jaw bone too, so they go down with it.
            Body.AddTube(Paint.Linen, 4,
                new Ring(_jaw, new(side * 0.08f, 2.47f, 0.54f), 0.022f), new Ring(_jaw, new(side * 0.085f, 2.57f, 0.57f), 0, Shade: 1.2f));
        }
    }

    private void AddArm(Bone hand)
    {
        var (lower, upper) = (hand.Parent!, hand.Parent!.Parent!);
        // Points from the shoulder to the middle of the body: x is -0.12 for the right arm, whose
        // upper bone is at 0.6, and 0.12 for the left one. This closes the arm inside the trunk.
        var inwards = new Vector3(-0.12f * MathF.Sign(upper.Position.X), 0.04f, 0);
        // The rings at the elbow and the wrist name the bones on both sides of the joint, so the
        // fur bends there instead of breaking.
        Body.AddTube(Paint.Fur, 8,
            new Ring(upper, upper.Position + inwards + new Vector3(0, 0.2f, 0), 0, Shade: 1.1f),
            new Ring(upper, upper.Position + inwards / 2, 0.27f, 0.27f, Shade: 1.08f),
            new Ring(upper, Vector3.Lerp(upper.Position, lower.Position, 0.6f), 0.23f, 0.23f),
            new Ring(upper, lower.Position, 0.19f, 0.19f, lower, Shade: 0.92f),
            new Ring(lower, Vector3.Lerp(lower.Position, hand.Position, 0.45f), 0.22f, 0.22f, Shade: 0.95f),
            new Ring(lower, hand.Position, 0.17f, 0.17f, hand, Shade: 0.85f));
        // The offsets are subtracted, so a negative z moves a ring forward: the second ring is
        // 0.12 below the hand bone and 0.02 in front of it.
        Body.AddTube(Paint.DarkFur, 8,
            new Ring(hand, hand.Position + new Vector3(0, 0.05f, 0), 0.17f, 0.17f, lower),
            new Ring(hand, hand.Position - new Vector3(0, 0.12f, -0.02f), 0.2f, 0.18f),
            new Ring(hand, hand.Position - new Vector3(0, 0.24f, -0.04f), 0.13f, 0.13f, Shade: 0.85f),
            new Ring(hand, hand.Position - new Vector3(0, 0.28f, -0.04f), 0));
        AddClaws(hand, hand.Position + new Vector3(0, -0.2f, 0.12f), new(0, -0.16f, 0.06f), 0.09f);
        // The steel covers the forearm from 40 to 85 percent of its length. Its radius has to stay
        // above that of the fur, which is 0.22 near the upper end, or the fur would show through.
        Body.AddTube(Paint.Steel, 8,
            new Ring(lower, Vector3.Lerp(lower.Position, hand.Position, 0.4f), 0.245f, 0.245f, Shade: 0.9f),
            new Ring(lower, Vector3.Lerp(lower.Position, hand.Position, 0.85f), 0.21f, 0.21f, Shade: 1.1f));
    }

    private void AddLeg(Bone foot)
    {
        var (lower, upper) = (foot.Parent!, foot.Parent!.Parent!);
        // The top ring is shared with the hips to keep the leg joined to the trunk when it swings.
        Body.AddTube(Paint.Fur, 8,
            new Ring(upper, upper.Position + new Vector3(0, 0.06f, 0), 0.28f, 0.32f, _hips, Weight: 0.3f, Shade: 0.75f),
            new Ring(upper, lower.Position, 0.24f, 0.26f, lower, Shade: 0.85f),
            new Ring(lower, foot.Position + new Vector3(0, 0.08f, 0), 0.19f, 0.2f, foot, Shade: 0.8f));
        // The paw runs from heel to toes. The foot bone rests at height 0.14, and the widest ring
        // is centered at 0.12 with a radius of 0.13, which puts the sole at about height 0. The
        // clips rely on this when they keep a foot at its rest height.
        Body.AddTube(Paint.DarkFur, 8,
            new Ring(foot, foot.Position + new Vector3(0, -0.02f, -0.2f), 0),
            new Ring(foot, foot.Position + new Vector3(0, -0.01f, -0.14f), 0.18f, 0.13f, Shade: 0.8f),
            new Ring(foot, foot.Position + new Vector3(0, -0.02f, 0.1f), 0.22f, 0.13f, Shade: 0.95f),
            new Ring(foot, foot.Position + new Vector3(0, -0.05f, 0.32f), 0.19f, 0.09f),
            new Ring(foot, foot.Position + new Vector3(0, -0.06f, 0.38f), 0));
        AddClaws(foot, foot.Position + new Vector3(0, -0.06f, 0.34f), new(0, -0.05f, 0.14f), 0.1f);
    }

    private void AddClaws(Bone bone, Vector3 center, Vector3 tipOffset, float spacing)
    {
        // Three claws, centered on the middle one: a spacing of 0.09 gives x offsets of -0.09, 0
        // and 0.09. Each one tapers to a point at its start plus the tip offset.
        for (var i = -1; i <= 1; i++)
        {
            var start = center + new Vector3(i * spacing, 0, 0);
            Body.AddTube(Paint.Linen, 4,
                new Ring(bone, start, 0.035f, 0.035f, Shade: 0.9f), new Ring(bone, start + tipOffset, 0, Shade: 1.2f));
        }
    }

    /// <summary>Adds steel shoulder plates, a belt, a red cape and a golden crown, which are recognizable from a distance.</summary>
    private void AddArmor()
    {
        foreach (var (hand, side) in new[] { (_rightHand, 1), (_leftHand, -1) })
        {
            var upper = hand.Parent!.Parent!;
            // The plates belong to the upper arm but are partly tied to the chest, so a raised arm
            // doesn't carry them along completely.
            Body.AddTube(Paint.Steel, 8,
                new Ring(upper, upper.Position + new Vector3(side * 0.1f, -0.1f, 0), 0.34f, 0.34f, _chest, Weight: 0.3f, Shade: 0.8f),
                new Ring(upper, upper.Position + new Vector3(side * 0.05f, 0.14f, 0), 0.28f, 0.3f, _chest, Weight: 0.3f, Shade: 1.05f),
                new Ring(upper, upper.Position + new Vector3(side * 0.02f, 0.29f, 0), 0, OtherBone: _chest, Weight: 0.3f, Shade: 1.2f));
            Body.AddTube(Paint.Brass, 4,
                new Ring(upper, upper.Position + new Vector3(side * 0.12f, 0.16f, 0), 0.07f, 0.07f, _chest, Weight: 0.3f),
                new Ring(upper, upper.Position + new Vector3(side * 0.26f, 0.46f, 0), 0, OtherBone: _chest, Weight: 0.3f, Shade: 1.3f));
        }

        // The belt follows the hips alone and is a little wider than the trunk at the same height,
        // so it stays visible around the fur.
        Body.AddTube(Paint.Leather, TubeSides,
            new Ring(_hips, new(0, 0.98f, 0.03f), 0.62f, 0.59f, Shade: 0.8f), new Ring(_hips, new(0, 1.14f, 0.04f), 0.655f, 0.63f, Shade: 1));
        Body.AddTube(Paint.Brass, 8,
            new Ring(_hips, new(0, 1.06f, 0.6f), 0.14f, 0.14f, Shade: 0.9f), new Ring(_hips, new(0, 1.06f, 0.69f), 0.1f, 0.1f, Shade: 1.1f),
            new Ring(_hips, new(0, 1.06f, 0.7f), 0));
        // The first point is the center of the plate and the others go around its edge. The center
        // lies further forward than the corners, so the cloth bulges.
        Body.AddPlate(Paint.Cloth, Paint.DarkCloth, _hips, new(0, 0.76f, 0.68f),
            new(-0.2f, 1.02f, 0.62f), new(0.2f, 1.02f, 0.62f), new(0.24f, 0.6f, 0.64f), new(0, 0.44f, 0.64f), new(-0.24f, 0.6f, 0.64f));

        Body.AddTube(Paint.Brass, 8,
            new Ring(_head, new(0, 2.83f, 0.1f), 0.25f, 0.25f, Shade: 0.85f), new Ring(_head, new(0, 2.93f, 0.1f), 0.27f, 0.27f, Shade: 1.1f));
        // Eight spikes, 45 degrees apart, stand around the same center as the band, at z 0.1.
        // Their tips are on a circle of 0.29 and their feet on one of 0.25, so they lean outwards.
        for (var i = 0; i < 8; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / 8);
            Body.AddTube(Paint.Brass, 4,
                new Ring(_head, new(0.25f * cos, 2.91f, 0.1f + 0.25f * sin), 0.07f, 0.07f),
                new Ring(_head, new(0.29f * cos, 3.1f, 0.1f + 0.29f * sin), 0, Shade: 1.35f));
        }

        AddCape();
    }

    private void AddCape()
    {
        (float Height, float Width, float Back)[] rows =
            [(2.3f, 0.5f, -0.44f), (1.9f, 0.68f, -0.64f), (1.3f, 0.76f, -0.78f), (0.55f, 0.84f, -0.9f)];
        // Each row is joined to the one above it, so the loop starts at 1. Four rows give three
        // strips, and each strip has a left and a right half.
        for (var i = 1; i < rows.Length; i++)
        {
            foreach (var side in new[] { -1, 0 })
            {
                // The corners go around the quad in order. For the left half, side is -1, and the
                // points are top middle, top left, bottom left and bottom middle.
                var outline = new[] { At(i - 1, side + 1), At(i - 1, side), At(i, side), At(i, side + 1) };
                // The center is the average of the corners, so the divisor has to match their
                // number.
                Body.AddPlate(Paint.Cloth, Paint.DarkCloth, _cape, outline.Aggregate(Vector3.Add) / 4, outline);
            }
        }

        // The cape bends around his sides.
        Vector3 At(int row, int side) => new(side * rows[row].Width, rows[row].Height, rows[row].Back + 0.16f * MathF.Abs(side));
    }

    /// <summary>
    /// Returns only the end bone. The names are built from the given one: "rightArm" gives
    /// "rightArmUpper", "rightArmLower" and "rightArmEnd".
    /// </summary>
    private Bone AddLimb(string name, Bone parent, Vector3 start, Vector3 middle, Vector3 end)
    {
        var upper = AddBone(name + "Upper", parent, start);
        return AddBone(name + "End", AddBone(name + "Lower", upper, middle), end);
    }
}
