namespace Artwork;

/// <summary>Eyes and brows, painted on the face.</summary>
internal sealed class Eyes(Portrait person)
{
    private static readonly Vector3 s_lash = new(0.13f, 0.08f, 0.07f);

    private readonly Vector3 _iris = Tint.Of(person.Eyes);
    private readonly Vector3 _brow = Tint.Of(person.HairColor) * 0.62f;
    private readonly float _height = person.Lady ? 0.1f : 0.08f;

    public Vector3 Paint(Vector3 point, Vector3 skin)
    {
        // From the inner corner, -1, to the outer one, 1.
        var across = (MathF.Abs(point.X) - 0.28f) / 0.17f;
        var up = point.Y - 0.03f - 0.015f * across;
        var arch = 1 - across * across;
        var color = PaintBrow(skin, across, up);
        if (arch < -0.3f)
            return color;

        var (upper, lower) = (_height * arch, -0.65f * _height * arch);
        if (up < upper && up > lower)
            color = PaintBall(point.X, up, upper);

        var lash = person.Lady ? 0.032f : 0.022f;
        color = Vector3.Lerp(color, s_lash, Tint.Step(lash, lash * 0.5f, MathF.Abs(up - upper - lash * 0.5f)) * Tint.Step(-0.3f, 0, arch));
        return Vector3.Lerp(color, skin * 0.55f, 0.6f * Tint.Step(0.016f, 0.006f, MathF.Abs(up - lower)) * Tint.Step(0, 0.2f, arch));
    }

    private Vector3 PaintBall(float x, float up, float lid)
    {
        var middle = MathF.CopySign(0.28f, x) + person.Gaze;
        var iris = new Vector2(x - middle, up - 0.012f);
        var color = new Vector3(0.92f, 0.89f, 0.84f);
        if (iris.Length() < 0.085f)
            color = Vector3.Lerp(_iris * 1.25f, _iris * 0.5f, Tint.Step(-0.05f, 0.07f, iris.Y)) * Tint.Step(0.1f, 0.07f, iris.Length());
        if (iris.Length() < 0.042f)
            color = new(0.04f, 0.03f, 0.03f);
        if ((iris - new Vector2(0.032f, 0.034f)).Length() < 0.026f)
            return new(1.3f);
        return color * float.Lerp(0.55f, 1, Tint.Step(0, 0.06f, lid - up));
    }

    private Vector3 PaintBrow(Vector3 skin, float across, float up)
    {
        var bend = across - 0.35f + 0.5f * person.Smile;
        var line = (person.Lady ? 0.235f : 0.215f) - 0.04f * bend * bend;
        var thickness = (person.Lady ? 0.03f : 0.05f + 0.02f * person.Age) * float.Lerp(1, 0.4f, Tint.Step(-0.8f, 1.3f, across));
        var ends = Tint.Step(-1.1f, -0.85f, across) * Tint.Step(1.35f, 1.1f, across);
        return Vector3.Lerp(skin, _brow, 0.85f * ends * Tint.Step(thickness, thickness * 0.6f, MathF.Abs(up - line)));
    }
}
