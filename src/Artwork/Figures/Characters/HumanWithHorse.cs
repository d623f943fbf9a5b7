namespace Artwork;

/// <summary>People who ride a horse or drive a cart.</summary>
internal abstract class HumanWithHorse : Human
{
    /// <summary>The duration of two steps in seconds. The horse walks as fast as soldiers march.</summary>
    private const float WalkCycleDuration = 0.79f;

    /// <summary>Half the length of a step in meters.</summary>
    private const float WalkStride = 0.456f;

    private readonly Bone _neck;
    private readonly Bone _horseHead;
    private readonly Bone _tail;

    /// <summary>The hooves, in the order in which they step.</summary>
    private readonly Bone[] _hooves;

    /// <param name="horseOffset">How far the horse stands in front of the figure's center.</param>
    protected HumanWithHorse(float horseOffset = 0)
    {
        HorseBody = AddBone("horse", Root, new(0, 1.05f, horseOffset));
        _neck = AddBone("horseNeck", HorseBody, new(0, 1.2f, horseOffset + 0.48f));
        _horseHead = AddBone("horseHead", _neck, new(0, 1.72f, horseOffset + 0.78f));
        _tail = AddBone("tail", HorseBody, new(0, 1.22f, horseOffset - 0.62f));
        _hooves =
        [
            AddLeg("hindLeft", -1, -0.46f, -0.52f), AddLeg("foreLeft", -1, 0.42f, 0.45f),
            AddLeg("hindRight", 1, -0.46f, -0.52f), AddLeg("foreRight", 1, 0.42f, 0.45f),
        ];

        Bone AddLeg(string name, int side, float end, float knee) => AddLimb(
            name, HorseBody, new(0.16f * side, 0.95f, horseOffset + end),
            new(0.16f * side, 0.52f, horseOffset + knee), new(0.16f * side, 0.1f, horseOffset + end));
    }

    /// <summary>The bone of the horse's trunk, to which its neck, legs and tail are attached.</summary>
    protected Bone HorseBody { get; }

    protected void AddHorse(Paint coat, Paint mane)
    {
        Body.AddTube(coat, 6,
            new Ring(HorseBody, GetHorsePoint(0.08f, -0.74f), 0),
            new Ring(HorseBody, GetHorsePoint(0.06f, -0.58f), 0.22f, 0.24f, Shade: 0.95f),
            new Ring(HorseBody, GetHorsePoint(0, 0.02f), 0.23f, 0.25f),
            new Ring(HorseBody, GetHorsePoint(0.05f, 0.5f), 0.21f, 0.27f, Shade: 1.05f),
            new Ring(HorseBody, GetHorsePoint(0.12f, 0.68f), 0));
        Body.AddTube(coat, 4,
            new Ring(_neck, GetHorsePoint(0.05f, 0.46f), 0.2f, 0.24f, HorseBody),
            new Ring(_neck, GetHorsePoint(0.7f, 0.84f), 0.1f, 0.14f, _horseHead, Shade: 1.1f));
        // Deep cheeks, a narrow nose and a blunt mouth.
        Body.AddTube(coat, 6,
            new Ring(_horseHead, GetHorsePoint(0.82f, 0.66f), 0.07f, 0.07f, Shade: 1.1f),
            new Ring(_horseHead, GetHorsePoint(0.71f, 0.8f), 0.1f, 0.17f, Shade: 1.05f),
            new Ring(_horseHead, GetHorsePoint(0.58f, 1.0f), 0.075f, 0.1f),
            new Ring(_horseHead, GetHorsePoint(0.47f, 1.12f), 0.08f, 0.09f, Shade: 0.8f),
            new Ring(_horseHead, GetHorsePoint(0.42f, 1.17f), 0, Shade: 0.6f));
        foreach (var side in new[] { -1, 1 })
        {
            Vector3[] eye = [GetHorsePoint(0.78f, 0.86f), GetHorsePoint(0.73f, 0.91f), GetHorsePoint(0.72f, 0.85f)];
            Body.AddPatch(Paint.Black, _horseHead, [.. (side > 0 ? eye.Reverse() : eye).Select(vertex => vertex + new Vector3(0.1f * side, 0, 0))]);
        }

        foreach (var side in new[] { -0.06f, 0.06f })
        {
            Body.AddTube(coat, 3,
                new Ring(_horseHead, GetHorsePoint(0.76f, 0.76f) + new Vector3(side, 0, 0), 0.035f), new Ring(_horseHead, GetHorsePoint(0.94f, 0.75f) + new Vector3(side * 1.3f, 0, 0), 0));
        }

        Body.AddTube(mane, 3,
            new Ring(_neck, GetHorsePoint(0.24f, 0.3f), 0.05f, 0.06f, HorseBody),
            new Ring(_neck, GetHorsePoint(0.6f, 0.56f), 0.055f, 0.09f),
            new Ring(_horseHead, GetHorsePoint(0.86f, 0.76f), 0.04f, 0.05f));
        Body.AddTube(mane, 3,
            new Ring(_tail, GetHorsePoint(0.2f, -0.64f), 0.045f),
            new Ring(_tail, GetHorsePoint(-0.1f, -0.8f), 0.08f),
            new Ring(_tail, GetHorsePoint(-0.5f, -0.78f), 0));
        foreach (var hoof in _hooves)
            AddLeg(hoof, coat, mane);
    }

    /// <summary>Covers the horse with a cloth in the army's color, which is recognizable from a distance.</summary>
    protected void AddHorseCloth()
    {
        Body.AddTube(Paint.Cloth, 6,
            new Ring(HorseBody, GetHorsePoint(0.03f, -0.66f), 0.25f, 0.27f, Shade: 0.9f),
            new Ring(HorseBody, GetHorsePoint(-0.02f, 0.02f), 0.27f, 0.3f, Shade: 1.05f),
            new Ring(HorseBody, GetHorsePoint(0.02f, 0.4f), 0.25f, 0.29f));
        Body.AddTube(Paint.Crest, 6,
            new Ring(HorseBody, GetHorsePoint(0.03f, -0.7f), 0.26f, 0.28f),
            new Ring(HorseBody, GetHorsePoint(0.03f, -0.62f), 0.265f, 0.285f));
    }

    /// <summary>A point on the horse in the bind pose.</summary>
    protected Vector3 GetHorsePoint(float up, float forward) => HorseBody.Position + new Vector3(0, up, forward);

    /// <summary>Poses the people on the horse or behind it.</summary>
    /// <param name="strike">From -1 (weapon drawn back) to 1 (enemy hit).</param>
    /// <param name="raise">From 0 (at rest) to 1 (weapon raised to the sky).</param>
    protected abstract void PoseRider(SkeletonPose pose, float time, float strike, float raise);

    /// <summary>Rotates the wheels of a cart.</summary>
    /// <param name="strides">The distance in strides. The horse moves by four strides in each cycle of a clip.</param>
    protected virtual void RotateWheels(SkeletonPose pose, float strides)
    {
    }

    protected void AddClips()
    {
        AddClip("stand", 2.4f, ClipWrapMode.Loop, (pose, time) => Stand(pose, time));
        AddClip("walk", WalkCycleDuration, ClipWrapMode.Loop, (pose, time) => MoveHorse(pose, time, WalkStride, 0.16f, 0.25f));
        AddClip("run", 0.6f, ClipWrapMode.Loop, (pose, time) => MoveHorse(pose, time, 0.55f, 0.3f, 0.12f));
        AddStrikeClip("attack", 0.9f, 1);
        AddStrikeClip("attack2", 1.05f, 0.85f);
        AddStrikeClip("skill", 1.1f, 1.1f);
        AddStrikeClip("throw_atk", 0.9f, 1);
        AddClip("throw_idle", 0.5f, ClipWrapMode.Stop, (pose, time) => Stand(pose, 0, raise: Motion.Ease(time, (0, 0), (1, 0.3f))));
        AddClip("skill2", 1.4f, ClipWrapMode.Stop, Rear);
        AddClip("skill3", 1.2f, ClipWrapMode.Loop, (pose, time) => Stand(pose, time, raise: 0.8f - 0.2f * MathF.Cos(time * MathF.Tau)));
        AddClip("dizzy", 1.4f, ClipWrapMode.Stop, (pose, time) =>
        {
            pose.Rotate(HorseBody, z: 6 * Motion.Wave(time));
            Stand(pose, time, neckAngle: 14 * MathF.Sin(time * MathF.PI));
        });
        AddClip("die", 1.1f, ClipWrapMode.Hold, (pose, time) =>
        {
            var down = Motion.Ease(time, (0, 0), (0.2f, 0.05f), (0.75f, 1));
            pose.Rotate(Root, z: 84 * down);
            pose.Move(Root, x: 0.5f * down, y: 0.2f * down);
            Stand(pose, 0, neckAngle: 20 * down);
        });
        AddClip("idle_pre", 0.8f, ClipWrapMode.Stop, (pose, time) => Stand(pose, 0, neckAngle: 62 * Interpolation.SmoothStep(0, 1, time)));
        AddClip("idle_loop", 2.4f, ClipWrapMode.Stop, (pose, time) => Stand(pose, time, neckAngle: 62 + 4 * Motion.Wave(time * 3)));
        AddClip("idle_end", 0.8f, ClipWrapMode.Stop,
            (pose, time) => Stand(pose, 0, neckAngle: 62 * (1 - Interpolation.SmoothStep(0, 1, time))));
    }

    private void AddLeg(Bone hoof, Paint coat, Paint hoofPaint)
    {
        var (lower, upper) = (hoof.Parent!, hoof.Parent!.Parent!);
        Body.AddTube(coat, 4,
            new Ring(upper, upper.Position + new Vector3(0, 0.08f, 0), 0.09f, 0.15f, Shade: 0.9f),
            new Ring(upper, lower.Position, 0.06f, 0.065f, lower, Shade: 0.85f),
            new Ring(lower, hoof.Position + new Vector3(0, 0.06f, 0), 0.045f, 0.045f, hoof, Shade: 0.8f));
        Body.AddTube(hoofPaint, 4,
            new Ring(hoof, hoof.Position + new Vector3(0, 0.06f, 0), 0.05f),
            new Ring(hoof, hoof.Position + new Vector3(0, -0.1f, 0.02f), 0.08f, Shade: 0.8f));
    }

    private void AddStrikeClip(string name, float seconds, float strength) => AddClip(name, seconds, ClipWrapMode.Stop, (pose, time) =>
        Stand(pose, 0, strike: strength * Motion.Ease(time, (0, 0), (0.35f, -0.8f), (0.52f, 1), (0.65f, 0.9f), (1, 0))));

    /// <param name="neckAngle">How far the horse lowers its neck, in degrees.</param>
    private void Stand(SkeletonPose pose, float time, float strike = 0, float raise = 0, float neckAngle = 0)
    {
        pose.Move(HorseBody, y: -0.02f + 0.006f * Motion.Wave(time), z: 0.06f * strike);
        PoseNeckAndTail(pose, neckAngle + 3 * Motion.Wave(time, 0.2f), 8 * Motion.Wave(time));
        foreach (var hoof in _hooves)
            MoveHoof(pose, hoof, 0, 0, 0);
        PoseRider(pose, time, strike, raise);
    }

    /// <param name="legDelay">The delay of each leg after the previous one, as a fraction of the clip.</param>
    private void MoveHorse(SkeletonPose pose, float time, float stride, float lift, float legDelay)
    {
        pose.Move(HorseBody, y: -0.03f - 0.1f * stride + 0.05f * stride * MathF.Cos(time * 2 * MathF.Tau));
        pose.Rotate(HorseBody, x: 4 * stride * Motion.Wave(time));
        PoseNeckAndTail(pose, 5 * Motion.Wave(time * 2), 14 * Motion.Wave(time));
        for (var i = 0; i < _hooves.Length; i++)
            MoveHoof(pose, _hooves[i], (time + 1 - i * legDelay) % 1, stride, lift);
        PoseRider(pose, time, 0.04f * Motion.Wave(time * 2), 0);
        RotateWheels(pose, 4 * time);
    }

    /// <summary>Rears up on the hind legs.</summary>
    private void Rear(SkeletonPose pose, float time)
    {
        var up = Motion.Ease(time, (0, 0), (0.35f, 1), (0.65f, 0.9f), (1, 0));
        pose.Rotate(HorseBody, x: -32 * up);
        pose.Move(HorseBody, y: 0.16f * up, z: -0.1f * up);
        PoseNeckAndTail(pose, 18 * up, 10 * up);
        foreach (var hoof in _hooves)
        {
            var isFore = hoof.Position.Z > HorseBody.Position.Z;
            if (isFore)
                pose.Reach(hoof, hoof.Position + new Vector3(0, 0.75f + 0.12f * Motion.Wave(time * 2), 0.12f) * up, Vector3.UnitZ);
            else
                MoveHoof(pose, hoof, 0, 0, 0);
        }

        PoseRider(pose, time, 0, up);
    }

    private void PoseNeckAndTail(SkeletonPose pose, float neckAngle, float tailAngle)
    {
        pose.Rotate(_neck, x: neckAngle);
        pose.Rotate(_horseHead, x: neckAngle * 0.25f);
        pose.Rotate(_tail, x: -6, z: tailAngle);
    }

    /// <summary>The knees of a horse bend forward at the forelegs, and backward at the hind legs.</summary>
    private void MoveHoof(SkeletonPose pose, Bone hoof, float time, float stride, float lift) =>
        MoveFoot(pose, hoof, time, stride, lift, hoof.Position.Z > HorseBody.Position.Z ? 1 : -1);
}
