namespace Platform;

/// <summary>Converts sRGB colors to linear light.</summary>
internal static class ColorExtensions
{
    public static Vector4 ToLinear(this Color color) => new(ToLinear(color.r), ToLinear(color.g), ToLinear(color.b), color.a);

    private static float ToLinear(float srgb) => srgb <= 0.04045f ? srgb / 12.92f : MathF.Pow((srgb + 0.055f) / 1.055f, 2.4f);
}
