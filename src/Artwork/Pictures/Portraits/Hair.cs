/*
 * Models each hairstyle as a distance field, with strands or curls as relief. GetDistance picks
 * the shapes for the style and subtracts a pattern from them; GetColor uses the same pattern, so
 * raised parts are also lighter. Most shapes are a large ellipsoid from which a second one cuts
 * the face and a sloping plane cuts the lower edge. Methods with a mirroredPoint expect x to be
 * its absolute value, while the patterns and the plait take the real point.
 */
using static Artwork.DistanceFunctions;

namespace Artwork;

internal sealed class Hair(Portrait person) : PortraitShape
{
    private readonly Noise _noise = new(7);
    private readonly Vector3 _color = ColorMath.ToVector(person.HairColor);

    public override float Shine => 0.16f;

    public override float GetDistance(Vector3 point)
    {
        var half = point with { X = MathF.Abs(point.X) };
        // Styles without a case of their own get the parted hair alone. Long adds loose hair to
        // that same shape.
        return person.Hair switch
        {
            Portrait.HairStyle.None => float.MaxValue,
            Portrait.HairStyle.Curls => GetCurlyHairDistance(half) - 0.05f * GetCurlPattern(point),
            Portrait.HairStyle.Short => GetShortHairDistance(half) - 0.02f * GetStrandNoise(point),
            Portrait.HairStyle.Long => Math.Min(GetPartedHairDistance(half, 0.5f), GetLooseHairDistance(half))
                - 0.03f * GetStrandNoise(point),
            Portrait.HairStyle.Plait => Math.Min(GetTiedHairDistance(half, 0.12f), GetPlaitDistance(point)) - 0.03f * GetStrandNoise(point),
            Portrait.HairStyle.Bun => Math.Min(GetTiedHairDistance(half, 0.05f), GetBunDistance(half)) - 0.03f * GetStrandNoise(point),
            _ => GetPartedHairDistance(half, 0.5f) - 0.03f * GetStrandNoise(point),
        };
    }

    /// <summary>
    /// The curl pattern lies between -1 and 1, so curls vary the brightness from 0.67 to 1.33.
    /// </summary>
    public override Vector3 GetColor(Vector3 point) =>
        _color * (1 + 0.55f * (person.Hair == Portrait.HairStyle.Curls ? 0.6f * GetCurlPattern(point) : GetStrandNoise(point)));

    /// <summary>Hair that is brushed back, and cut above the ears.</summary>
    private static float GetShortHairDistance(Vector3 mirroredPoint)
    {
        var crest = Ellipsoid(mirroredPoint, new(0, 0.9f, 0.22f), new(0.46f, 0.25f, 0.42f));
        var hair = SmoothUnion(Ellipsoid(mirroredPoint, new(0, 0.32f, -0.18f), new(0.75f, 0.82f, 0.88f)), crest, 0.2f);
        hair = SmoothSubtract(hair, Ellipsoid(mirroredPoint, new(0, -0.28f, 0.95f), new(0.66f, 0.97f, 0.9f)), 0.04f);
        // Removes what lies below y = 0.6 * z - 0.08, so the edge is at -0.08 beside the ears and
        // lower at the back of the head.
        return SmoothSubtract(hair, mirroredPoint.Y + 0.08f - 0.6f * mirroredPoint.Z, 0.06f);
    }

    private float GetCurlyHairDistance(Vector3 mirroredPoint)
    {
        // A size of 0.16 moves the center down and back as the radii grow. The top thus hardly
        // rises, from 1.26 to about 1.29, while the back moves from z = -1.12 to -1.36.
        var (size, low) = person.IsWoman ? (0.16f, 0.5f) : (0f, 0.1f);
        var hair = Ellipsoid(
            mirroredPoint, new(0, 0.38f - size * 0.8f, -0.2f - size * 0.5f), new Vector3(0.86f, 0.88f, 0.92f) + new Vector3(size));
        hair = SmoothSubtract(hair, Ellipsoid(mirroredPoint, new(0, -0.25f, 0.95f), new(0.66f + size / 3, 0.95f, 0.95f + size)), 0.05f);
        return SmoothSubtract(hair, mirroredPoint.Y + low - 0.6f * mirroredPoint.Z, 0.06f);
    }

    /// <summary>Hair that is parted in the middle, and combed to both sides.</summary>
    /// <param name="length">How far the hair reaches below the eyes.</param>
    private static float GetPartedHairDistance(Vector3 mirroredPoint, float length)
    {
        // The center is off the middle, so the mirrored halves meet in a shallow groove at x = 0,
        // the parting.
        var hair = Ellipsoid(mirroredPoint, new(0.13f, 0.31f, -0.17f), new(0.66f, 0.85f, 0.9f));
        hair = SmoothSubtract(hair, Ellipsoid(mirroredPoint, new(0, -0.3f, 0.9f), new(0.65f, 1.08f, 0.85f)), 0.05f);
        // At z = 0 the hair ends at y = -length, and further down behind that.
        return SmoothSubtract(hair, mirroredPoint.Y + length - 0.8f * mirroredPoint.Z, 0.08f);
    }

    /// <summary>Hair that is combed to the back of the head, except for a thin lock in front of each ear.</summary>
    private static float GetTiedHairDistance(Vector3 mirroredPoint, float length)
    {
        // Both capsules share an end point and its radius, so the lock bends without a step.
        var upper = Capsule(mirroredPoint, new(0.5f, 0.5f, 0.42f), new(0.67f, 0, 0.25f), 0.05f, 0.05f);
        var lower = Capsule(mirroredPoint, new(0.67f, 0, 0.25f), new(0.6f, -0.45f, 0.3f), 0.05f, 0.02f);
        // The lock is added after the cut in GetPartedHairDistance, so a small length does not
        // shorten it.
        return Math.Min(GetPartedHairDistance(mirroredPoint, length), SmoothUnion(upper, lower, 0.05f));
    }

    private static float GetBunDistance(Vector3 mirroredPoint) => Ellipsoid(mirroredPoint, new(0, 1.08f, -0.3f), new(0.34f, 0.27f, 0.34f));

    /// <summary>Hair that falls over the shoulders on both sides of the face.</summary>
    private static float GetLooseHairDistance(Vector3 mirroredPoint)
    {
        // The capsules meet at the height of the neck with equal radii, and the lower one leads
        // forward over the chest.
        var front = SmoothUnion(
            Capsule(mirroredPoint, new(0.6f, 0.4f, -0.05f), new(0.74f, -0.45f, 0), 0.2f, 0.22f),
            Capsule(mirroredPoint, new(0.74f, -0.45f, 0), new(0.66f, -1.7f, 0.3f), 0.22f, 0.2f), 0.1f);
        return SmoothUnion(front, Ellipsoid(mirroredPoint, new(0, -0.5f, -0.5f), new(0.85f, 1.3f, 0.4f)), 0.2f);
    }

    /// <summary>A braid over one shoulder.</summary>
    private static float GetPlaitDistance(Vector3 point)
    {
        var plait = float.MaxValue;
        for (var i = 0; i < 8; i++)
        {
            // Odd knots are shifted by 0.08, which makes the zigzag of a braid: x is -0.7, -0.585
            // and -0.63 for the first three. Each knot is 0.2 lower than the last, less than its
            // height of 0.32, so they overlap. They also move forward, to lie on the chest.
            var knot = new Vector3(-0.7f + 0.035f * i + i % 2 * 0.08f, -0.3f - 0.2f * i, -0.1f + 0.1f * i);
            plait = Math.Min(plait, Ellipsoid(point, knot, new(0.19f - 0.008f * i, 0.16f, 0.17f)));
        }

        return plait;
    }

    /// <summary>Strands run back from the face if the hair is short or tied back. Otherwise they run around the face and down.</summary>
    private float GetStrandNoise(Vector3 point)
    {
        // The angle around the z axis is scaled much more than z, so strands follow z. A plait
        // does not count as tied back here and uses the patterns below.
        if (person.Hair is Portrait.HairStyle.Short or Portrait.HairStyle.Bun)
            return _noise.SampleFractal(MathF.Atan2(point.X, point.Y + 0.1f) * 11, point.Z * 1.5f, 3);
        // Beside and below the face the strands run down, and the sine makes them wavy.
        if (point.Y < -0.2f)
            return _noise.SampleFractal((MathF.Abs(point.X) - 0.5f * point.Z + 0.2f * MathF.Sin(point.Y * 5)) * 9, point.Y * 0.8f, 3);

        // Above that, strands follow ovals around a point at y = -0.2, as the distance from it is
        // scaled most.
        var away = new Vector2(point.X, 0.75f * (point.Y + 0.2f)).Length() - 0.5f * point.Z;
        return _noise.SampleFractal(away * 9, MathF.Atan2(point.X, point.Y + 0.2f) * 1.3f, 3);
    }

    private float GetCurlPattern(Vector3 point)
    {
        // Noise shifts the phases of the waves; without it the curls would form a regular grid.
        var bend = 1.3f * _noise.Sample(point.X * 4, point.Y * 4);
        return MathF.Sin(point.X * 16 + 2 * point.Z + bend) * MathF.Sin(point.Y * 16 + point.X * 3 + 2 * bend) * MathF.Cos(point.Z * 14 + bend);
    }
}
