/*
 * Combines a horse, a seated driver and a two-wheeled cart in one figure. The constructor adds a
 * bone for the box and one for both wheels, and Build adds the horse, the driver, the load and
 * then the clips. PoseRider seats the driver, and RotateWheels turns the wheels by the strides
 * covered. The shape of the wheels and their rotation depend on each other, because looping clips
 * need a pattern that looks the same at the end as at the start.
 */
namespace Artwork;

/// <summary>A horse cart full of sacks, with its driver.</summary>
internal sealed class Cart : HumanWithHorse
{
    /// <summary>
    /// Also the height of the axle, so the rim touches the ground at height 0.
    /// </summary>
    private const float WheelRadius = 0.46f;
    /// <summary>
    /// The driver's hips and hands are placed relative to this height, but his feet have a fixed
    /// one.
    /// </summary>
    private const float SeatHeight = 0.98f;

    private readonly Bone _cargoBox;
    /// <summary>
    /// Both wheels share this bone and turn together around its x axis.
    /// </summary>
    private readonly Bone _wheels;

    public Cart() : base(horseOffset: 1.35f)
    {
        _cargoBox = AddBone("box", Root, new(0, 0.7f, -0.5f));
        _wheels = AddBone("wheels", Root, new(0, WheelRadius, -0.55f));
    }

    public override void Build()
    {
        AddHorse(Paint.DarkFur, Paint.Black);
        Dress(shirt: Paint.Cloth, skirt: Paint.Cloth, hem: Paint.Crest, sleeves: Paint.Linen, trousers: Paint.Leather, boots: Paint.Boots);
        Body.AddTube(Paint.Hay, 6,
            new Ring(Head, new(0, 1.61f, 0), 0.28f, Shade: 0.9f), new Ring(Head, new(0, 1.66f, 0), 0.14f), new Ring(Head, new(0, 1.8f, 0), 0, Shade: 1.15f));
        AddCargoBox();
        AddClips();
    }

    protected override void PoseRider(SkeletonPose pose, float time, float strike, float raise)
    {
        // The position is set outright instead of moved, so the driver sits at the seat's height
        // and not at that of a standing human.
        pose.SetPosition(Hips, new(0, SeatHeight + 0.02f, 0.1f));
        pose.Rotate(Chest, x: 8 + 10 * strike, y: 3 * Motion.Wave(time));
        pose.Rotate(Head, x: -6 - 8 * raise);
        foreach (var (hand, foot, side) in new[] { (LeftHand, LeftFoot, -1), (RightHand, RightFoot, 1) })
        {
            pose.Reach(foot, new(0.14f * side, 0.62f, 0.52f), new(0.2f * side, 1, 0.6f));
            pose.SetRotation(foot, x: -15);
            // The side selects the hand: when strike and raise add up to 0.6, the right hand goes
            // up by 0.3 and the left one keeps holding its place.
            var raised = side * (strike + raise) > 0 ? 0.5f * (strike + raise) : 0;
            pose.Reach(hand, new(0.14f * side, SeatHeight + 0.24f + raised, 0.5f), new(side, -0.6f, -0.4f));
        }
    }

    /// <summary>The pattern on the wheels repeats every quarter turn, so all clips can loop.</summary>
    protected override void RotateWheels(SkeletonPose pose, float strides) => pose.Rotate(_wheels, x: strides / 4 * 270);

    private void AddCargoBox()
    {
        Body.AddBox(Paint.Wood, _cargoBox, new(0, 0.72f, -0.5f), new(0.86f, 0.1f, 1.5f));
        foreach (var side in new[] { -1, 1 })
        {
            Body.AddBox(Paint.Leather, _cargoBox, new(0.43f * side, 0.92f, -0.6f), new(0.06f, 0.32f, 1.3f));
            // The shafts start at the front of the box and come slightly closer together towards
            // the horse. They belong to the box's bone and move with it.
            Body.AddTube(Paint.Wood, 3,
                new Ring(_cargoBox, new(0.3f * side, 0.74f, 0.2f), 0.03f), new Ring(_cargoBox, new(0.27f * side, 0.95f, 1.7f), 0.026f));
            AddWheel(side);
        }

        // Sacks below a sheet in the army's color.
        Body.AddTube(Paint.Cloth, 6,
            new Ring(_cargoBox, new(0, 0.95f, -1.26f), 0.2f, 0.14f, Shade: 0.85f),
            new Ring(_cargoBox, new(0, 1.02f, -1.1f), 0.4f, 0.32f),
            new Ring(_cargoBox, new(0, 1.02f, -0.3f), 0.4f, 0.3f, Shade: 1.08f),
            new Ring(_cargoBox, new(0, 0.95f, -0.14f), 0.2f, 0.1f, Shade: 0.9f));
        Body.AddTube(Paint.Linen, 5,
            new Ring(_cargoBox, new(0.14f, 1.24f, -0.9f), 0.17f), new Ring(_cargoBox, new(0.14f, 1.42f, -0.9f), 0.13f),
            new Ring(_cargoBox, new(0.14f, 1.52f, -0.9f), 0, Shade: 0.8f));
    }

    private void AddWheel(int side)
    {
        var center = _wheels.Position + new Vector3(0.54f * side, 0, 0);
        Vector3 OnRim(int i, float radius)
        {
            // The corners are 45 degrees apart, starting at the front. The sign reverses their
            // order between the two sides, so that each wheel's outline is a mirror image and
            // faces outwards.
            var (sin, cos) = MathF.SinCos(-side * MathF.Tau * i / 8);
            return center + new Vector3(0, sin, cos) * radius;
        }

        Vector3[] rim = [.. Enumerable.Range(0, 8).Select(i => OnRim(i, WheelRadius))];
        Body.AddPlate(Paint.DarkFur, Paint.DarkFur, _wheels, center, rim);
        // The patches start at every second corner, so they are 90 degrees apart and the pattern
        // repeats each quarter turn. RotateWheels relies on that: four strides turn the wheels by
        // 270 degrees, which looks like no turn at all.
        for (var i = 0; i < 4; i++)
        {
            // Lifts the patches 0.02 outwards from the wheel, since surfaces in the same plane
            // would flicker.
            var shift = new Vector3(0.02f * side, 0, 0);
            Body.AddPatch(Paint.Hay, _wheels, OnRim(2 * i, 0.08f) + shift, OnRim(2 * i, WheelRadius * 0.85f) + shift, OnRim(2 * i + 1, WheelRadius * 0.6f) + shift);
        }
    }
}
