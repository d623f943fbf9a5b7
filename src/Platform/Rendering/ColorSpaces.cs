namespace Platform;

/// <summary>Turns colours as the eye sees them into amounts of light that can be added up.</summary>
internal static class ColorSpaces
{
    public static Vector4 ToLinear(this Color color) => new(ToLinear(color.r), ToLinear(color.g), ToLinear(color.b), color.a);

    private static float ToLinear(float seen) => seen <= 0.04045f ? seen / 12.92f : MathF.Pow((seen + 0.055f) / 1.055f, 2.4f);
}
