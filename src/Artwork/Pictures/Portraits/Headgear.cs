using static Artwork.DistanceFunctions;

namespace Artwork;

/// <summary>Hats, crowns and helmets.</summary>
internal sealed class Headgear(Portrait person) : PortraitShape
{
    private readonly Noise _noise = new(9);
    private readonly Vector3 _metalColor = ColorMath.ToVector(person.Metal);
    private readonly Vector3 _clothColor = ColorMath.ToVector(person.Cloth);

    public override float Shine => person.Headgear == Portrait.HeadgearType.Hood ? 0.03f : 0.55f;

    public override float GetDistance(Vector3 point)
    {
        var half = point with { X = MathF.Abs(point.X) };
        return person.Headgear switch
        {
            Portrait.HeadgearType.Pin => GetPinDistance(point),
            Portrait.HeadgearType.Circlet => GetCircletDistance(half),
            Portrait.HeadgearType.Crown => GetCrownDistance(half),
            Portrait.HeadgearType.Hood => Hood(half) - 0.05f * _noise.SampleFractal(point.X * 2.5f + point.Z, point.Y * 0.8f, 3),
            Portrait.HeadgearType.Helmet => GetHelmetDistance(half),
            _ => float.MaxValue,
        };
    }

    public override Vector3 GetColor(Vector3 point) => person.Headgear switch
    {
        Portrait.HeadgearType.Hood => GetHoodOpeningDistance(point) < 0.09f ? Vector3.Lerp(_clothColor, _metalColor, 0.6f) : _clothColor,
        Portrait.HeadgearType.Crown when GetSpikeHeight(point) > 0.72f && MathF.Abs(point.Y - 0.8f) < 0.07f => _clothColor,     // a gem
        _ => _metalColor,
    };

    private static float GetPinDistance(Vector3 point)
    {
        Vector3 tip = new(-0.6f, 1.2f, -0.25f), knob = new(0.6f, 1, -0.25f);
        return Math.Min(Capsule(point, tip, knob, 0.03f, 0.03f), Sphere(point, knob, 0.07f));
    }

    private static float GetCircletDistance(Vector3 mirroredPoint) =>
        Math.Min(Torus(mirroredPoint, new(0, 0.6f, -0.16f), new(0.8f, 0.89f), 0.035f), Sphere(mirroredPoint, new(0, 0.6f, 0.74f), 0.075f));

    private static float GetCrownDistance(Vector3 mirroredPoint)
    {
        var spike = GetSpikeHeight(mirroredPoint);
        var wider = 0.1f * (mirroredPoint.Y - 0.7f);
        var wall = MathF.Abs(Ellipsoid(mirroredPoint with { Y = 0 }, new(0, 0, -0.15f), new(0.78f + wider, 10, 0.86f + wider))) - 0.03f;
        return Math.Max(wall, Math.Max(mirroredPoint.Y - 0.86f - 0.36f * spike * spike, 0.68f - mirroredPoint.Y) * 0.6f);
    }

    /// <summary>1 in the middle of a spike of the crown, 0 between two spikes.</summary>
    private static float GetSpikeHeight(Vector3 point)
    {
        var angle = MathF.Atan2(point.X, point.Z + 0.15f) * 5 / MathF.PI;
        return 1 - 2 * MathF.Abs(angle - MathF.Round(angle));
    }

    private static float Hood(Vector3 mirroredPoint)
    {
        var hood = SmoothUnion(
            Ellipsoid(mirroredPoint, new(0, 0.3f, -0.25f), new(0.98f, 1.02f, 1)), Sphere(mirroredPoint, new(0, 1.1f, -0.4f), 0.3f), 0.5f);
        hood = SmoothUnion(hood, Ellipsoid(mirroredPoint, new(0, -1.1f, -0.25f), new(0.95f, 0.6f, 0.75f)), 0.4f);
        return SmoothSubtract(hood, GetHoodOpeningDistance(mirroredPoint), 0.1f);
    }

    private static float GetHoodOpeningDistance(Vector3 point) => Ellipsoid(point, new(0, -0.12f, 0.62f), new(0.76f, 1, 1));

    /// <summary>A helmet that is open at the face, with a ridge and a band.</summary>
    private static float GetHelmetDistance(Vector3 mirroredPoint)
    {
        var ridge = Ellipsoid(mirroredPoint, new(0, 0.4f, -0.16f), new(0.06f, 1.02f, 1));
        var helmet = SmoothUnion(Ellipsoid(mirroredPoint, new(0, 0.36f, -0.16f), new(0.86f, 0.98f, 0.96f)), ridge, 0.04f);
        helmet = SmoothSubtract(helmet, Ellipsoid(mirroredPoint, new(0, -0.45f, 0.8f), new(0.62f, 1.02f, 0.95f)), 0.04f);
        return Math.Min(SmoothSubtract(helmet, mirroredPoint.Y + 0.45f, 0.05f),
            Torus(mirroredPoint, new(0, 0.56f, -0.16f), new(0.86f, 0.97f), 0.05f));
    }
}
