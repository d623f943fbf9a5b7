using static Artwork.Shape;

namespace Artwork;

/// <summary>A crown, hood or helmet.</summary>
internal sealed class Headgear(Portrait person) : BodyPart
{
    private readonly Noise _noise = new(9);
    private readonly Vector3 _metal = Tint.Of(person.Metal);
    private readonly Vector3 _cloth = Tint.Of(person.Cloth);

    public override float ShineAt(Vector3 point) => person.Gear == Portrait.Gears.Hood ? 0.03f : 0.55f;

    public override float DistanceTo(Vector3 point)
    {
        var half = point with { X = MathF.Abs(point.X) };
        return person.Gear switch
        {
            Portrait.Gears.Crown => Crown(half),
            Portrait.Gears.Circlet => Math.Min(Ring(half, new(0, 0.6f, -0.16f), new(0.8f, 0.89f), 0.035f), Ball(half, new(0, 0.6f, 0.74f), 0.075f)),
            Portrait.Gears.Hood => Hood(half) - 0.05f * _noise.Rough(point.X * 2.5f + point.Z, point.Y * 0.8f, 3),
            Portrait.Gears.Helmet => Helmet(half),
            _ => float.MaxValue,
        };
    }

    public override Vector3 ColorAt(Vector3 point)
    {
        if (person.Gear != Portrait.Gears.Hood)
            return _metal;
        return Opening(point) < 0.09f ? Vector3.Lerp(_cloth, _metal, 0.6f) : _cloth;
    }

    private static float Crown(Vector3 half)
    {
        var angle = MathF.Atan2(half.X, half.Z + 0.15f) * 5 / MathF.PI;
        var spike = 1 - 2 * MathF.Abs(angle - MathF.Round(angle));
        var top = 0.86f + 0.36f * spike * spike;
        var shell = MathF.Abs(Egg(half with { Y = 0 }, new(0, 0, -0.15f), new(0.78f + 0.1f * (half.Y - 0.7f), 10, 0.86f + 0.1f * (half.Y - 0.7f)))) - 0.03f;
        return Math.Max(shell, Math.Max(half.Y - top, 0.68f - half.Y) * 0.6f);
    }

    private static float Hood(Vector3 half)
    {
        var hood = Blend(Egg(half, new(0, 0.3f, -0.25f), new(0.98f, 1.02f, 1.0f)), Ball(half, new(0, 1.1f, -0.4f), 0.3f), 0.5f);
        hood = Blend(hood, Egg(half, new(0, -1.1f, -0.25f), new(0.95f, 0.6f, 0.75f)), 0.4f);
        return Carve(hood, Opening(half), 0.1f);
    }

    private static float Opening(Vector3 half) => Egg(half, new(0, -0.12f, 0.62f), new(0.76f, 1.0f, 1.0f));

    /// <summary>Open over the face, with a ridge and a band.</summary>
    private static float Helmet(Vector3 half)
    {
        var helmet = Egg(half, new(0, 0.36f, -0.16f), new(0.86f, 0.98f, 0.96f));
        helmet = Blend(helmet, Egg(half, new(0, 0.4f, -0.16f), new(0.06f, 1.02f, 1)), 0.04f);
        helmet = Carve(helmet, Egg(half, new(0, -0.45f, 0.8f), new(0.62f, 1.02f, 0.95f)), 0.04f);
        helmet = Carve(helmet, half.Y + 0.45f, 0.05f);
        return Math.Min(helmet, Ring(half, new(0, 0.56f, -0.16f), new(0.86f, 0.97f), 0.05f));
    }
}
