/*
 * Computes the color of eyes and brows for a point on the face, in layers over the skin color it
 * is given. Paint lays down the brow, then the eyeball, the upper lashes and the line of the lower
 * lid, each over the one before. Only x and y are used, so the caller must keep points on the back
 * of the head away; Head does so by testing z.
 */
namespace Artwork;

/// <summary>Eyes and eyebrows, which are painted on the face.</summary>
internal sealed class Eyes(Portrait person)
{
    private const float HalfEyeDistance = 0.28f;

    private static readonly Vector3 s_lashColor = new(0.13f, 0.08f, 0.07f);

    private readonly Vector3 _irisColor = ColorMath.ToVector(person.Eyes);
    private readonly Vector3 _browColor = ColorMath.ToVector(person.HairColor) * 0.62f;

    /// <summary>How far the eyes turn back towards the viewer.</summary>
    private readonly float _gazeOffset = -person.Turn * 0.0012f;

    public Vector3 Paint(Vector3 point, Vector3 skinColor)
    {
        // From -1 at the inner corner to 1 at the outer one.
        var across = (MathF.Abs(point.X) - HalfEyeDistance) / 0.17f;
        var up = point.Y - 0.03f - 0.015f * across;
        var color = PaintBrow(skinColor, across, up);
        // 1 in the middle of the eye, 0 at its corners and negative beyond them. At -0.3 the
        // lashes have faded out, so returning there cuts nothing off.
        var arch = 1 - across * across;
        if (arch < -0.3f)
            return color;

        var (height, lash) = person.IsWoman ? (0.1f, 0.032f) : (0.08f, 0.022f);
        var (upper, lower) = (height * arch, -0.65f * height * arch);
        // Beyond the corners arch is negative and upper lies below lower, so no point passes.
        if (up < upper && up > lower)
            color = GetEyeballColor(point.X, up, upper);

        // The lash line is centered half its width above the lid, so it covers the range from
        // upper to upper + lash.
        color = Vector3.Lerp(color, s_lashColor,
            Interpolation.SmoothStep(lash, lash * 0.5f, MathF.Abs(up - upper - lash * 0.5f)) * Interpolation.SmoothStep(-0.3f, 0, arch));
        return Vector3.Lerp(color, skinColor * 0.55f,
            0.6f * Interpolation.SmoothStep(0.016f, 0.006f, MathF.Abs(up - lower)) * Interpolation.SmoothStep(0, 0.2f, arch));
    }

    private Vector3 GetEyeballColor(float x, float up, float lid)
    {
        // Relative to the middle of the iris. The gaze offset has the same sign for both eyes, so
        // they look the same way: a Turn of 25 shifts both by -0.03.
        var position = new Vector2(x - MathF.CopySign(HalfEyeDistance, x) - _gazeOffset, up - 0.012f);
        if ((position - new Vector2(0.032f, 0.034f)).Length() < 0.026f)
            return new(1.3f);       // the sun's reflection

        // Pupil, iris and white, from the inside out. The iris is darker at the top, under the
        // lid, and fades to half its brightness at its rim.
        var color = position.Length() switch
        {
            < 0.042f => new(0.04f, 0.03f, 0.03f),
            < 0.085f => Vector3.Lerp(_irisColor * 1.25f, _irisColor * 0.5f, Interpolation.SmoothStep(-0.05f, 0.07f, position.Y))
                * Interpolation.SmoothStep(0.1f, 0.07f, position.Length()),
            _ => new Vector3(0.92f, 0.89f, 0.84f),
        };
        // The lid casts a shadow that ends 0.06 below it.
        return color * float.Lerp(0.55f, 1, Interpolation.SmoothStep(0, 0.06f, lid - up));
    }

    private Vector3 PaintBrow(Vector3 skinColor, float across, float up)
    {
        var (height, thickness) = person.IsWoman ? (0.235f, 0.03f) : (0.215f, 0.05f + 0.02f * person.Age);
        // The brow is highest where bend is 0: at across = 0.35 without a smile, and at 0.25 with
        // a Smile of 0.2.
        var bend = across - 0.35f + 0.5f * person.Smile;
        var away = MathF.Abs(up - height + 0.04f * bend * bend);
        thickness *= float.Lerp(1, 0.4f, Interpolation.SmoothStep(-0.8f, 1.3f, across));
        var ends = Interpolation.SmoothStep(-1.1f, -0.85f, across) * Interpolation.SmoothStep(1.35f, 1.1f, across);
        return Vector3.Lerp(skinColor, _browColor, 0.85f * ends * Interpolation.SmoothStep(thickness, thickness * 0.6f, away));
    }
}
