namespace Platform;

/// <summary>An sRGB color with channels from 0 to 1. Larger values brighten what they are multiplied with.</summary>
public record struct Color(float r, float g, float b, float a = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(0, 0, 0, 0);

    public static Color operator *(Color x, Color y) => new(x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a);

    public static implicit operator Color(Color32 value) =>
        new(value.r / 255f, value.g / 255f, value.b / 255f, value.a / 255f);

    public static implicit operator Color32(Color value) =>
        new(ToByte(value.r), ToByte(value.g), ToByte(value.b), ToByte(value.a));

    public static Color Lerp(Color from, Color to, float amount)
    {
        amount = Math.Clamp(amount, 0, 1);
        return new(from.r + (to.r - from.r) * amount, from.g + (to.g - from.g) * amount,
            from.b + (to.b - from.b) * amount, from.a + (to.a - from.a) * amount);
    }

    public readonly Vector4 ToVector4() => new(r, g, b, a);

    private static byte ToByte(float value) => (byte)MathF.Round(Math.Clamp(value, 0, 1) * 255);
}
