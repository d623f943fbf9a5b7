namespace Artwork;

/// <summary>People who ride a horse or drive a cart.</summary>
internal abstract partial class Horseman : Human
{
    /// <summary>The duration of two steps in seconds, and half the length of a step. The horse walks as fast as soldiers march.</summary>
    private const float WalkTime = 0.95f;
    private const float WalkStride = 0.456f;

    private readonly Bone _neck;
    private readonly Bone _muzzle;
    private readonly Bone _tail;

    /// <summary>The hooves, in the order in which they step.</summary>
    private readonly Bone[] _hooves;

    /// <param name="ahead">The distance of the horse in front of the center.</param>
    protected Horseman(float ahead = 0)
    {
        Trunk = AddBone("horse", Root, new(0, 1.05f, ahead));
        _neck = AddBone("horseNeck", Trunk, new(0, 1.2f, ahead + 0.48f));
        _muzzle = AddBone("horseHead", _neck, new(0, 1.72f, ahead + 0.78f));
        _tail = AddBone("tail", Trunk, new(0, 1.22f, ahead - 0.62f));
        _hooves =
        [
            AddLeg("hindLeft", -1, -0.46f, -0.52f), AddLeg("foreLeft", -1, 0.42f, 0.45f),
            AddLeg("hindRight", 1, -0.46f, -0.52f), AddLeg("foreRight", 1, 0.42f, 0.45f),
        ];

        Bone AddLeg(string name, int side, float end, float knee) => AddLimb(
            name, Trunk, new(0.16f * side, 0.95f, ahead + end), new(0.16f * side, 0.52f, ahead + knee), new(0.16f * side, 0.1f, ahead + end));
    }

    protected Bone Trunk { get; }

    protected void AddHorse(Paint coat, Paint mane)
    {
        Body.AddTube(coat, 6,
            new Ring(Trunk, OnHorse(0.08f, -0.74f), 0),
            new Ring(Trunk, OnHorse(0.06f, -0.58f), 0.22f, 0.24f, Shade: 0.95f),
            new Ring(Trunk, OnHorse(0, 0.02f), 0.23f, 0.25f),
            new Ring(Trunk, OnHorse(0.05f, 0.5f), 0.21f, 0.27f, Shade: 1.05f),
            new Ring(Trunk, OnHorse(0.12f, 0.68f), 0));
        Body.AddTube(coat, 4,
            new Ring(_neck, OnHorse(0.05f, 0.46f), 0.2f, 0.24f, Trunk),
            new Ring(_neck, OnHorse(0.7f, 0.84f), 0.1f, 0.14f, _muzzle, Shade: 1.1f));
        // Deep cheeks, a narrow nose and a blunt mouth.
        Body.AddTube(coat, 6,
            new Ring(_muzzle, OnHorse(0.82f, 0.66f), 0.07f, 0.07f, Shade: 1.1f),
            new Ring(_muzzle, OnHorse(0.71f, 0.8f), 0.1f, 0.17f, Shade: 1.05f),
            new Ring(_muzzle, OnHorse(0.58f, 1.0f), 0.075f, 0.1f),
            new Ring(_muzzle, OnHorse(0.47f, 1.12f), 0.08f, 0.09f, Shade: 0.8f),
            new Ring(_muzzle, OnHorse(0.42f, 1.17f), 0, Shade: 0.6f));
        foreach (var side in new[] { -1, 1 })
        {
            Vector3[] eye = [OnHorse(0.78f, 0.86f), OnHorse(0.73f, 0.91f), OnHorse(0.72f, 0.85f)];
            Body.AddPatch(Paint.Black, _muzzle, [.. (side > 0 ? eye.Reverse() : eye).Select(corner => corner + new Vector3(0.1f * side, 0, 0))]);
        }

        foreach (var side in new[] { -0.06f, 0.06f })
        {
            Body.AddTube(coat, 3,
                new Ring(_muzzle, OnHorse(0.76f, 0.76f) + new Vector3(side, 0, 0), 0.035f), new Ring(_muzzle, OnHorse(0.94f, 0.75f) + new Vector3(side * 1.3f, 0, 0), 0));
        }

        Body.AddTube(mane, 3,
            new Ring(_neck, OnHorse(0.24f, 0.3f), 0.05f, 0.06f, Trunk),
            new Ring(_neck, OnHorse(0.6f, 0.56f), 0.055f, 0.09f),
            new Ring(_muzzle, OnHorse(0.86f, 0.76f), 0.04f, 0.05f));
        Body.AddTube(mane, 3,
            new Ring(_tail, OnHorse(0.2f, -0.64f), 0.045f),
            new Ring(_tail, OnHorse(-0.1f, -0.8f), 0.08f),
            new Ring(_tail, OnHorse(-0.5f, -0.78f), 0));
        foreach (var hoof in _hooves)
            AddLeg(hoof, coat, mane);
    }

    /// <summary>Covers the horse with a cloth in the army's color, which is recognizable from a distance.</summary>
    protected void AddCover()
    {
        Body.AddTube(Paint.Cloth, 6,
            new Ring(Trunk, OnHorse(0.03f, -0.66f), 0.25f, 0.27f, Shade: 0.9f),
            new Ring(Trunk, OnHorse(-0.02f, 0.02f), 0.27f, 0.3f, Shade: 1.05f),
            new Ring(Trunk, OnHorse(0.02f, 0.4f), 0.25f, 0.29f));
        Body.AddTube(Paint.Crest, 6,
            new Ring(Trunk, OnHorse(0.03f, -0.7f), 0.26f, 0.28f),
            new Ring(Trunk, OnHorse(0.03f, -0.62f), 0.265f, 0.285f));
    }

    /// <summary>A point on the horse in the bind pose.</summary>
    protected Vector3 OnHorse(float up, float forward) => Trunk.Place + new Vector3(0, up, forward);

    private void AddLeg(Bone hoof, Paint coat, Paint dark)
    {
        var (lower, upper) = (hoof.Parent!, hoof.Parent!.Parent!);
        Body.AddTube(coat, 4,
            new Ring(upper, upper.Place + new Vector3(0, 0.08f, 0), 0.09f, 0.15f, Shade: 0.9f),
            new Ring(upper, lower.Place, 0.06f, 0.065f, lower, Shade: 0.85f),
            new Ring(lower, hoof.Place + new Vector3(0, 0.06f, 0), 0.045f, 0.045f, hoof, Shade: 0.8f));
        Body.AddTube(dark, 4,
            new Ring(hoof, hoof.Place + new Vector3(0, 0.06f, 0), 0.05f), new Ring(hoof, hoof.Place + new Vector3(0, -0.1f, 0.02f), 0.08f, Shade: 0.8f));
    }
}
