/*
 * Models facial hair as a distance field that follows the style of the person. GetDistance starts
 * with the moustache, adds a chin part for the other styles, cuts the face out of it and roughens
 * the surface with strand noise. GetColor reuses that noise, so raised strands are also lighter.
 */
using static Artwork.DistanceFunctions;

namespace Artwork;

/// <summary>A beard, a mustache or both.</summary>
internal sealed class Beard(Portrait person) : PortraitShape
{
    private readonly Noise _noise = new(5);
    private readonly Vector3 _lipColor = ColorMath.ToVector(person.Skin) * new Vector3(0.62f, 0.45f, 0.42f);
    private readonly Vector3 _color = ColorMath.ToVector(person.HairColor);

    public override float Shine => 0.08f;

    public override float GetDistance(Vector3 point)
    {
        if (person.Beard == Portrait.BeardStyle.None)
            return float.MaxValue;

        var half = point with { X = MathF.Abs(point.X) };
        var beard = Capsule(half, new(0, -0.385f, 0.72f), new(0.27f, -0.5f, 0.6f), 0.085f, 0.035f);
        if (person.Beard != Portrait.BeardStyle.Moustache)
        {
            // Trimming shrinks the radii: the sphere at the chin goes from 0.24 to 0.15.
            var thin = person.Beard == Portrait.BeardStyle.Trimmed ? 0.045f : 0;
            var chin = Ellipsoid(half, new(0, -0.42f, 0.1f), new Vector3(0.61f, 0.62f, 0.67f) - new Vector3(thin));
            chin = SmoothUnion(chin, Sphere(half, new(0, -0.78f, 0.42f), 0.24f - thin * 2), 0.2f);
            if (person.Beard == Portrait.BeardStyle.Long)
                chin = SmoothUnion(chin, Capsule(half, new(0, -0.8f, 0.4f), new(0, -1.5f, 0.42f), 0.38f, 0.12f), 0.15f);
            chin = SmoothSubtract(chin, Ellipsoid(half, new(0, 0.02f, 0.8f), new(0.5f, 0.46f, 0.6f)), 0.06f);
            // Removes what lies above a plane that sinks towards the front: y = -0.05 at z = 0,
            // but -0.17 at z = 0.6.
            chin = SmoothSubtract(chin, -half.Y - 0.05f - 0.2f * half.Z, 0.1f);
            beard = SmoothUnion(beard, chin, 0.04f);
        }

        return beard - 0.035f * GetStrandNoise(point);
    }

    public override Vector3 GetColor(Vector3 point)
    {
        // An ellipse around y = -0.53 whose middle line rises to the sides, to -0.52 at x = 0.1.
        var lip = new Vector2(point.X / 0.13f, (point.Y + 0.53f - point.X * point.X) / 0.035f).LengthSquared();
        return lip < 1 && person.Beard != Portrait.BeardStyle.Moustache ? _lipColor : _color * (0.95f + 0.4f * GetStrandNoise(point));
    }

    /// <summary>
    /// The noise changes fast with the angle and slowly with y, which draws it out into downward
    /// strands.
    /// </summary>
    private float GetStrandNoise(Vector3 point) =>
        _noise.SampleFractal(MathF.Atan2(point.X, 0.5f - point.Y * 0.4f) * 14, point.Y * 1.6f, 3);
}
