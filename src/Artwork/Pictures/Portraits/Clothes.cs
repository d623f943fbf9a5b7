/*
 * Models the upper body as a distance field, with one shape and one coloring for each kind of
 * clothing. GetDistance builds shoulders and breast that the kinds share, then adds plates, a
 * collar or fur. GetColor chooses between skin, cloth and trim from the position alone, so its
 * limits must match the shapes in GetDistance.
 */
using static Artwork.DistanceFunctions;

namespace Artwork;

/// <summary>Clothes on the shoulders and the chest.</summary>
internal sealed class Clothes(Portrait person) : PortraitShape
{
    private readonly Noise _noise = new(3);
    private readonly Vector3 _skinColor = ColorMath.ToVector(person.Skin);
    private readonly Vector3 _clothColor = ColorMath.ToVector(person.Cloth);
    private readonly Vector3 _trimColor = ColorMath.ToVector(person.Trim);
    private readonly float _width = person.IsWoman ? 0.8f : 1.1f;

    public override float Shine => person.Clothes == Portrait.Clothing.Armour ? 0.5f : 0.05f;

    public override float GetDistance(Vector3 point)
    {
        if (person.Clothes == Portrait.Clothing.Harness)
            return float.MaxValue;

        var half = point with { X = MathF.Abs(point.X) };
        var breast = Ellipsoid(half, new(0, -2, -0.1f), new(0.95f, 0.9f, 0.55f));
        var body = SmoothUnion(Capsule(half, new(0, -1.25f, -0.28f), new(_width, -1.52f, -0.3f), 0.36f, 0.34f), breast, 0.25f);
        // Armour returns before the cloth noise is applied, so it stays smooth. The plain minimum
        // keeps a sharp crease where the shoulder plates meet the body.
        if (person.Clothes == Portrait.Clothing.Armour)
            return Math.Min(SmoothUnion(body, GetCollarDistance(half, 0.07f), 0.1f),
                Ellipsoid(half, new(_width, -1.4f, -0.25f), new(0.48f, 0.42f, 0.5f)));

        body -= 0.03f * _noise.SampleFractal(point.X * 4, point.Y * 1.2f, 2);
        return person.Clothes switch
        {
            Portrait.Clothing.Robe => SmoothUnion(body, GetCollarDistance(half, 0.1f), 0.12f),
            Portrait.Clothing.Fur => Math.Min(body, GetFurDistance(half) - 0.05f * GetTuftNoise(point)),
            _ => body,
        };
    }

    public override Vector3 GetColor(Vector3 point)
    {
        var side = MathF.Abs(point.X);
        switch (person.Clothes)
        {
            case Portrait.Clothing.Armour:
                return _trimColor;
            case Portrait.Clothing.Fur:
                // The tufts move the surface to where the fur distance is 0.05 times the noise, so
                // 0.07 still covers noise up to 1. Mirroring is not needed, as the torus is
                // centered on x = 0.
                return GetFurDistance(point) < 0.07f ? _trimColor * (1 + 0.3f * GetTuftNoise(point)) : _clothColor;
            case Portrait.Clothing.Gown:
                // The neckline rises to the sides: the trim starts at y = -1.42 in the middle and
                // at about -1.2 where side is 0.8. It is 0.07 high, with skin above it.
                var bare = point.Y + 1.42f - 0.35f * side * side;
                return bare > 0.07f ? _skinColor : bare > 0 ? _trimColor : _clothColor;
            default:
                // Two stripes that form a V: their middle is at side = 0.35 for y = -1, and at
                // 0.125 for y = -1.5.
                return point.Y < -0.85f && MathF.Abs(side - 0.8f - 0.45f * point.Y) < 0.05f ? _trimColor : _clothColor;
        }
    }

    private static float GetCollarDistance(Vector3 point, float thickness) =>
        Torus(point, new(0, -1, -0.17f), new(0.47f, 0.46f), thickness);

    private static float GetFurDistance(Vector3 point) => Torus(point, new(0, -1.12f, -0.16f), new(0.66f, 0.56f), 0.22f);

    private float GetTuftNoise(Vector3 point) => _noise.SampleFractal(point.X * 13 + point.Z * 7, point.Y * 8, 2);
}
