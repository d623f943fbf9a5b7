using static Artwork.DistanceFunctions;

namespace Artwork;

/// <summary>A general's armor: a breastplate with his emblem, three plates on each shoulder, and golden edges.</summary>
internal sealed class PlateArmor(Portrait person) : PortraitShape
{
    private readonly Vector3 _steelColor = ColorMath.ToVector(person.Trim);
    private readonly Vector3 _goldColor = ColorMath.ToVector(person.Metal);

    public override float Shine => 0.6f;

    public override float GetDistance(Vector3 point)
    {
        if (person.Clothes != Portrait.Clothing.Harness)
            return float.MaxValue;

        var half = point with { X = MathF.Abs(point.X) };
        return Math.Min(
            Math.Min(GetBreastplateDistance(half), GetCollarDistance(half)), Math.Min(GetShoulderDistance(half), GetArmDistance(half)));
    }

    public override Vector3 GetColor(Vector3 point)
    {
        var half = point with { X = MathF.Abs(point.X) };
        var (breast, shoulder) = (GetBreastplateDistance(half), GetShoulderDistance(half));
        if (GetCollarDistance(half) < Math.Min(breast, shoulder))
            return point.Y > -1.07f || MathF.Abs(GetCollarDistance(half, 0.07f)) < 0.03f ? _goldColor : _steelColor;
        if (shoulder < breast)
            return MathF.Abs(GetHeightOnPlate(half) - 0.05f) < 0.05f ? _goldColor : _steelColor;

        // The emblem, and a line along the arms.
        var badge = half.X / 0.3f + MathF.Abs(point.Y + 2.15f) / 0.42f;
        return point.Z > 0 && badge is < 0.72f or > 0.86f and < 1 || shoulder is > 0.07f and < 0.11f ? _goldColor : _steelColor;
    }

    /// <summary>The breastplate: domed, with a ridge in the middle.</summary>
    private static float GetBreastplateDistance(Vector3 mirroredPoint)
    {
        var chest = SmoothUnion(
            Ellipsoid(mirroredPoint, new(0.42f, -2.05f, -0.1f), new(0.85f, 0.95f, 0.78f)),
            Ellipsoid(mirroredPoint, new(0, -2.9f, -0.15f), new(0.95f, 1.3f, 0.68f)), 0.35f);
        chest = SmoothUnion(chest, Capsule(mirroredPoint, new(0, -1.5f, 0.36f), new(0, -3.4f, 0.5f), 0.05f, 0.05f), 0.2f);
        return SmoothUnion(chest, Capsule(mirroredPoint, new(0, -1.3f, -0.3f), new(1.1f, -1.5f, -0.3f), 0.36f, 0.3f), 0.2f);
    }

    /// <param name="inset">Shrinks the collar by this distance, to find the golden band along its lower edge.</param>
    private static float GetCollarDistance(Vector3 mirroredPoint, float inset = 0) => Math.Min(
        Torus(mirroredPoint, new(0, -1.02f, -0.17f), new(0.5f, 0.48f), 0.06f),
        Math.Max(Ellipsoid(mirroredPoint, new(0, -1.35f, -0.2f), new Vector3(0.74f, 0.46f, 0.68f) - new Vector3(inset)),
            mirroredPoint.Y + 1.02f));

    private static float GetShoulderDistance(Vector3 mirroredPoint)
    {
        var top = Ellipsoid(mirroredPoint, new(1.42f, -1.5f, -0.2f), new(0.62f, 0.48f, 0.62f));
        var middle = Math.Max(Ellipsoid(mirroredPoint, new(1.55f, -1.75f, -0.18f), new(0.56f, 0.46f, 0.58f)), mirroredPoint.Y + 1.72f);
        var low = Math.Max(Ellipsoid(mirroredPoint, new(1.63f, -2.05f, -0.16f), new(0.5f, 0.42f, 0.53f)), mirroredPoint.Y + 2.02f);
        return Math.Min(Math.Max(top, -mirroredPoint.Y - 1.78f),
            Math.Min(Math.Max(middle, -mirroredPoint.Y - 2.08f), Math.Max(low, -mirroredPoint.Y - 2.4f)));
    }

    /// <summary>The height of a point above the lower edge of its plate.</summary>
    private static float GetHeightOnPlate(Vector3 mirroredPoint) =>
        mirroredPoint.Y > -1.78f ? mirroredPoint.Y + 1.78f
        : mirroredPoint.Y > -2.08f ? mirroredPoint.Y + 2.08f
        : mirroredPoint.Y + 2.4f;

    private static float GetArmDistance(Vector3 mirroredPoint) =>
        Capsule(mirroredPoint, new(1.6f, -2.2f, -0.2f), new(1.78f, -3.8f, 0), 0.36f, 0.32f);
}
