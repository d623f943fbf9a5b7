/*
 * Models a cloak and its clasp as one distance field, present only with Clothing.Harness, the
 * value for which Clothes has no surface. GetDistance joins a back part with cloth that is
 * gathered at one shoulder and falls from there. GetColor evaluates the clasp and gem distances
 * again to tell gold, gem and cloth apart.
 */
using static Artwork.DistanceFunctions;

namespace Artwork;

/// <summary>A wide cloak over the shoulders, held by a clasp.</summary>
internal sealed class Cloak(Portrait person) : PortraitShape
{
    private static readonly Vector3 s_claspPosition = new(0.98f, -1.42f, 0.47f);

    private readonly Noise _noise = new(11);
    private readonly Vector3 _clothColor = ColorMath.ToVector(person.Cloth);
    private readonly Vector3 _goldColor = ColorMath.ToVector(person.Metal);

    public override float Shine => 0.04f;

    /// <summary>
    /// The point is not mirrored, unlike in the other shapes, because gather, fall and clasp exist
    /// on one side only.
    /// </summary>
    public override float GetDistance(Vector3 point)
    {
        if (person.Clothes != Portrait.Clothing.Harness)
            return float.MaxValue;

        var folds = 0.2f * _noise.SampleRidged(point.X * 1.6f + 0.25f * point.Y, point.Y * 0.22f, 3);
        var back = Ellipsoid(point, new(0, -3.2f, -1.1f), new(2.5f, 2.6f, 0.45f)) - folds;

        // Gathered on the left shoulder.
        var gather = Capsule(point, new(0.1f, -1.2f, -0.75f), new(1.35f, -1.3f, 0.15f), 0.3f, 0.26f);
        var fall = Capsule(point, new(1.35f, -1.3f, 0.12f), new(1.9f, -4.2f, 0.25f), 0.28f, 0.75f);
        // The factor 0.8 understates the distance to the folded cloth without moving its surface,
        // where the distance is 0.
        return Math.Min(SmoothUnion(back, SmoothUnion(gather, fall, 0.25f) - folds, 0.2f) * 0.8f, GetClaspDistance(point));
    }

    /// <summary>
    /// The gem is part of the clasp distance, so it must be told apart after the clasp test.
    /// </summary>
    public override Vector3 GetColor(Vector3 point) =>
        GetClaspDistance(point) > 0.02f ? _clothColor : GetGemDistance(point) < 0.02f ? _clothColor * 1.3f : _goldColor;

    private static float GetClaspDistance(Vector3 point) => Math.Min(GetGemDistance(point), SmoothUnion(
        Ellipsoid(point, s_claspPosition, new(0.21f, 0.21f, 0.07f)), Ellipsoid(point, s_claspPosition, new(0.13f, 0.13f, 0.12f)), 0.03f));

    private static float GetGemDistance(Vector3 point) =>
        Ellipsoid(point, s_claspPosition + new Vector3(0, 0, 0.09f), new(0.08f, 0.1f, 0.07f));
}
