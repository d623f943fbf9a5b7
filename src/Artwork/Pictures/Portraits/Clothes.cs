using static Artwork.Shape;

namespace Artwork;

/// <summary>What covers shoulders and breast.</summary>
internal sealed class Clothes(Portrait person) : BodyPart
{
    private const float Lift = 0.2f;

    private readonly Noise _noise = new(3);
    private readonly Vector3 _skin = Tint.Of(person.Skin);
    private readonly Vector3 _cloth = Tint.Of(person.Cloth);
    private readonly Vector3 _trim = Tint.Of(person.Trim);
    private readonly float _width = person.Lady ? 0.8f : 1.1f;

    public override float ShineAt(Vector3 point) => person.Wears == Portrait.Clothing.Armour ? 0.5f : 0.05f;

    public override float DistanceTo(Vector3 point)
    {
        point.Y -= Lift;
        var half = point with { X = MathF.Abs(point.X) };
        var body = Blend(Rod(half, new(0, -1.45f, -0.28f), new(_width, -1.72f, -0.3f), 0.36f, 0.34f), Egg(half, new(0, -2.2f, -0.1f), new(0.95f, 0.9f, 0.55f)), 0.25f);
        return person.Wears switch
        {
            Portrait.Clothing.Gown => body,
            Portrait.Clothing.Fur => Math.Min(body, Ring(half, new(0, -1.32f, -0.16f), new(0.66f, 0.56f), 0.22f) - 0.06f * Fur(point)),
            Portrait.Clothing.Armour => Math.Min(Blend(body, Ring(half, new(0, -1.2f, -0.18f), new(0.46f, 0.46f), 0.07f), 0.1f), Egg(half, new(_width, -1.6f, -0.25f), new(0.48f, 0.42f, 0.5f))),
            _ => Blend(body, Ring(half, new(0, -1.2f, -0.16f), new(0.48f, 0.46f), 0.1f), 0.12f),
        } - 0.03f * Fold(point);
    }

    public override Vector3 ColorAt(Vector3 point)
    {
        point.Y -= Lift;
        var side = MathF.Abs(point.X);
        switch (person.Wears)
        {
            case Portrait.Clothing.Gown:
                var neckline = -1.62f + 0.35f * side * side;
                return point.Y > neckline + 0.07f ? _skin : point.Y > neckline ? _trim : _cloth;
            case Portrait.Clothing.Fur:
                return point.Y > -1.56f && Ring(point, new(0, -1.32f, -0.16f), new(0.66f, 0.56f), 0.22f) < 0.07f ? _trim * (1 + 0.3f * Fur(point)) : _cloth;
            case Portrait.Clothing.Armour:
                return _trim;
            default:
                var opening = MathF.Abs(side - 0.1f - 0.45f * (point.Y + 1.75f));
                return point.Y < -1.05f && opening < 0.05f ? _trim : _cloth;
        }
    }

    private float Fold(Vector3 point) => person.Wears == Portrait.Clothing.Armour ? 0 : _noise.Rough(point.X * 4, point.Y * 1.2f, 2);

    private float Fur(Vector3 point) => _noise.Rough(point.X * 9 + point.Z * 5, point.Y * 7, 2);
}
