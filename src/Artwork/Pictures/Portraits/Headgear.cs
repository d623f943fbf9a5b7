using static Artwork.DistanceField;

namespace Artwork;

/// <summary>Hats, crowns and helmets.</summary>
internal sealed class Headgear(Portrait person) : BodyPart
{
    private readonly Noise _noise = new(9);
    private readonly Vector3 _metalColor = Tint.FromColor(person.Metal);
    private readonly Vector3 _clothColor = Tint.FromColor(person.Cloth);

    public override float Shine => person.Headgear == Portrait.HeadgearType.Hood ? 0.03f : 0.55f;

    public override float DistanceTo(Vector3 point)
    {
        var half = point with { X = MathF.Abs(point.X) };
        return person.Headgear switch
        {
            Portrait.HeadgearType.Pin => Pin(point),
            Portrait.HeadgearType.Circlet => Circlet(half),
            Portrait.HeadgearType.Crown => Crown(half),
            Portrait.HeadgearType.Hood => Hood(half) - 0.05f * _noise.Fractal(point.X * 2.5f + point.Z, point.Y * 0.8f, 3),
            Portrait.HeadgearType.Helmet => Helmet(half),
            _ => float.MaxValue,
        };
    }

    public override Vector3 ColorAt(Vector3 point) => person.Headgear switch
    {
        Portrait.HeadgearType.Hood => Opening(point) < 0.09f ? Vector3.Lerp(_clothColor, _metalColor, 0.6f) : _clothColor,
        Portrait.HeadgearType.Crown when SpikeAt(point) > 0.72f && MathF.Abs(point.Y - 0.8f) < 0.07f => _clothColor,        // a gem
        _ => _metalColor,
    };

    private static float Pin(Vector3 point)
    {
        Vector3 tip = new(-0.6f, 1.2f, -0.25f), knob = new(0.6f, 1, -0.25f);
        return Math.Min(Capsule(point, tip, knob, 0.03f, 0.03f), Sphere(point, knob, 0.07f));
    }

    private static float Circlet(Vector3 half) =>
        Math.Min(Torus(half, new(0, 0.6f, -0.16f), new(0.8f, 0.89f), 0.035f), Sphere(half, new(0, 0.6f, 0.74f), 0.075f));

    private static float Crown(Vector3 half)
    {
        var spike = SpikeAt(half);
        var wider = 0.1f * (half.Y - 0.7f);
        var wall = MathF.Abs(Ellipsoid(half with { Y = 0 }, new(0, 0, -0.15f), new(0.78f + wider, 10, 0.86f + wider))) - 0.03f;
        return Math.Max(wall, Math.Max(half.Y - 0.86f - 0.36f * spike * spike, 0.68f - half.Y) * 0.6f);
    }

    /// <summary>1 in the middle of a spike of the crown, 0 between two spikes.</summary>
    private static float SpikeAt(Vector3 point)
    {
        var angle = MathF.Atan2(point.X, point.Z + 0.15f) * 5 / MathF.PI;
        return 1 - 2 * MathF.Abs(angle - MathF.Round(angle));
    }

    private static float Hood(Vector3 half)
    {
        var hood = SmoothUnion(Ellipsoid(half, new(0, 0.3f, -0.25f), new(0.98f, 1.02f, 1)), Sphere(half, new(0, 1.1f, -0.4f), 0.3f), 0.5f);
        hood = SmoothUnion(hood, Ellipsoid(half, new(0, -1.1f, -0.25f), new(0.95f, 0.6f, 0.75f)), 0.4f);
        return SmoothSubtract(hood, Opening(half), 0.1f);
    }

    private static float Opening(Vector3 point) => Ellipsoid(point, new(0, -0.12f, 0.62f), new(0.76f, 1, 1));

    /// <summary>A helmet that is open at the face, with a ridge and a band.</summary>
    private static float Helmet(Vector3 half)
    {
        var ridge = Ellipsoid(half, new(0, 0.4f, -0.16f), new(0.06f, 1.02f, 1));
        var helmet = SmoothUnion(Ellipsoid(half, new(0, 0.36f, -0.16f), new(0.86f, 0.98f, 0.96f)), ridge, 0.04f);
        helmet = SmoothSubtract(helmet, Ellipsoid(half, new(0, -0.45f, 0.8f), new(0.62f, 1.02f, 0.95f)), 0.04f);
        return Math.Min(SmoothSubtract(helmet, half.Y + 0.45f, 0.05f), Torus(half, new(0, 0.56f, -0.16f), new(0.86f, 0.97f), 0.05f));
    }
}
