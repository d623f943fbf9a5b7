/*
 * Models the head as a distance field and paints the face onto it. GetDistance blends skull, nose,
 * lips, ears and neck with smooth unions on a mirrored point, so both halves are equal. GetColor
 * tints the skin, then adds wrinkles, eyes and mouth by x and y alone. Shape and paint are tied
 * together only by equal coordinates, so a feature that moves in one must move in the other, also
 * in Eyes.
 */
using static Artwork.DistanceFunctions;

namespace Artwork;

/// <summary>The skull with face, ears and neck.</summary>
internal sealed class Head(Portrait person) : PortraitShape
{
    private readonly Eyes _eyes = new(person);
    private readonly Vector3 _skinColor = ColorMath.ToVector(person.Skin);

    public override float Shine => 0.12f;

    public override float GetDistance(Vector3 point)
    {
        var half = point with { X = MathF.Abs(point.X) };
        // The sockets are carved before the nose and lips are added, so they cannot cut into
        // these.
        var head = CarveEyeSockets(GetSkullDistance(half), half);
        head = SmoothUnion(head, GetNoseDistance(half), 0.1f);
        head = SmoothUnion(head, GetLipsDistance(half), 0.06f);
        head = SmoothUnion(head, Ellipsoid(half, new(0.72f, 0, -0.08f), new(0.07f, 0.2f, 0.13f)), 0.05f);       // an ear
        return SmoothUnion(head, GetNeckDistance(half), 0.12f);
    }

    public override Vector3 GetColor(Vector3 point)
    {
        var side = MathF.Abs(point.X);
        // Redness fades with the squared distance: the cheek's drops to 1/e at about 0.27 from its
        // center, the tip of the nose's at 0.14.
        var cheek = MathF.Exp(-14 * new Vector2(side - 0.4f, point.Y + 0.22f).LengthSquared());
        var tip = MathF.Exp(-50 * new Vector2(side, point.Y + 0.2f).LengthSquared());
        var color = _skinColor * Vector3.Lerp(Vector3.One, new(1.02f, 0.91f, 0.89f), cheek + 0.7f * tip);
        // Without this test, the face would also appear on the back of the head.
        if (point.Z < 0.2f)
            return color;

        // Wrinkles come before eyes and mouth, which are painted over them. At an Age of 1 they
        // darken the skin by up to 30%.
        color *= 1 - person.Age * 0.3f * GetWrinkleStrength(side, point.Y);
        return PaintMouth(_eyes.Paint(point, color), side, point.Y);
    }

    private float GetSkullDistance(Vector3 mirroredPoint)
    {
        var skull = Ellipsoid(mirroredPoint, new(0, 0.27f, -0.14f), new(0.72f, 0.8f, 0.86f));
        var jaw = Ellipsoid(mirroredPoint, new(0, -0.28f, 0.12f), new(person.IsWoman ? 0.5f : 0.57f, 0.57f, 0.56f));
        var chin = Sphere(mirroredPoint, new(0, -0.74f, 0.41f), person.IsWoman ? 0.1f : 0.15f);
        var cheek = Sphere(mirroredPoint, new(0.38f, -0.14f, 0.4f), 0.14f);
        return SmoothUnion(SmoothUnion(SmoothUnion(skull, jaw, 0.22f), chin, 0.24f), cheek, 0.2f);
    }

    /// <summary>Makes space for the eyes. Men also have a ridge above them.</summary>
    private float CarveEyeSockets(float skull, Vector3 mirroredPoint)
    {
        // A sphere in front of the face presses the socket in, then a smaller one behind it adds
        // the eyeball. The eyeball's x of 0.28 and y of 0.03 match the center that Eyes paints
        // around.
        var face = SmoothSubtract(skull, Sphere(mirroredPoint, new(0.29f, 0.03f, 0.78f), 0.2f), 0.14f);
        face = SmoothUnion(face, Sphere(mirroredPoint, new(0.28f, 0.03f, 0.43f), 0.17f), 0.04f);
        return person.IsWoman
            ? face
            : SmoothUnion(face, Capsule(mirroredPoint, new(0.06f, 0.24f, 0.65f), new(0.42f, 0.25f, 0.48f), 0.05f, 0.05f), 0.14f);
    }

    private float GetNoseDistance(Vector3 mirroredPoint)
    {
        var (size, length) = person.IsWoman ? (0.062f, 0.79f) : (0.09f, 0.83f);
        var bridge = Capsule(mirroredPoint, new(0, 0.14f, 0.66f), new(0, -0.19f, length), 0.05f, size);
        // Mirroring turns this sphere into both nostrils.
        return SmoothUnion(bridge, Sphere(mirroredPoint, new(0.075f, -0.22f, 0.72f), size * 0.75f), 0.06f);
    }

    /// <summary>
    /// The lips meet at about y = -0.47, where PaintMouth draws its line. The plain minimum keeps
    /// the crease between them.
    /// </summary>
    private static float GetLipsDistance(Vector3 mirroredPoint) => Math.Min(
        Ellipsoid(mirroredPoint, new(0, -0.43f, 0.66f), new(0.17f, 0.045f, 0.07f)),
        Ellipsoid(mirroredPoint, new(0, -0.52f, 0.65f), new(0.14f, 0.055f, 0.075f)));

    private float GetNeckDistance(Vector3 mirroredPoint)
    {
        var width = person.IsWoman ? 0.27f : 0.38f;
        return Capsule(mirroredPoint, new(0, -0.5f, -0.15f), new(0, -1.8f, -0.3f), width, width * 1.15f);
    }

    /// <summary>Wrinkles on the forehead, beside the eyes and below the nose, from 0 to 1.</summary>
    private static float GetWrinkleStrength(float side, float y)
    {
        // The cosine peaks every 0.12, and the fades in y leave three lines, at about 0.36, 0.48
        // and 0.6. They bend down towards the temples.
        var forehead = Interpolation.SmoothStep(0.6f, 0.95f, MathF.Cos((y + 0.12f * side * side) * 52))
            * Interpolation.SmoothStep(0.32f, 0.38f, y) * Interpolation.SmoothStep(0.68f, 0.6f, y) * Interpolation.SmoothStep(0.45f, 0.3f, side);
        // Two lines that fan out from the outer corner of the eye: at side = 0.52 they are at y =
        // 0.07 and -0.03.
        var eyes = Interpolation.SmoothStep(0.03f, 0.01f, MathF.Abs(MathF.Abs(y - 0.02f) - 0.5f * (side - 0.42f)))
            * Interpolation.SmoothStep(0.45f, 0.48f, side) * Interpolation.SmoothStep(0.62f, 0.54f, side);
        // A fold that runs outwards as it goes down, from side = 0.15 at y = -0.22 to 0.25 at
        // -0.42.
        var nose = Interpolation.SmoothStep(0.035f, 0.01f, MathF.Abs(side - 0.15f + 0.5f * (y + 0.22f)))
            * Interpolation.SmoothStep(-0.22f, -0.28f, y) * Interpolation.SmoothStep(-0.52f, -0.42f, y);
        // The maximum, unlike a sum, stays within 1 where wrinkles overlap.
        return Math.Max(forehead, Math.Max(eyes, nose));
    }

    private Vector3 PaintMouth(Vector3 color, float side, float y)
    {
        // A smile lifts the corners: at side = 0.2 the line is at about -0.46 for a Smile of 0,
        // and at -0.41 for 1.
        var line = -0.47f + (0.2f + 1.4f * person.Smile) * side * side;
        // The outlines cross at a side of about 0.2. Beyond it upper is below lower, so the test
        // fails and the lips end.
        var (upper, lower) = (line + 0.075f * (1 - side * side * 22), line - 0.1f * (1 - side * side * 28));
        if (y < upper && y > lower)
            color = Vector3.Lerp(color, _skinColor * new Vector3(0.8f, 0.48f, 0.48f), person.IsWoman ? 0.75f : 0.35f);

        // The dark line comes last, so it stays visible on the lips, and it reaches slightly past
        // their corners.
        var dark = Interpolation.SmoothStep(0.028f, 0.01f, MathF.Abs(y - line)) * Interpolation.SmoothStep(0.24f, 0.19f, side);
        return Vector3.Lerp(color, _skinColor * new Vector3(0.4f, 0.2f, 0.18f), 0.8f * dark);
    }
}
