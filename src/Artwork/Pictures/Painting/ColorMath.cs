using SkiaSharp;

namespace Artwork;

/// <summary>Mixes colors, and converts them to vectors with components from 0 to 1.</summary>
internal static class ColorMath
{
    public static Vector3 ToVector(SKColor color) => new Vector3(color.Red, color.Green, color.Blue) / 255;

    public static SKColor ToColor(Vector3 tint, float alpha = 1)
    {
        var bytes = Vector3.Clamp(tint, Vector3.Zero, Vector3.One) * 255;
        return new SKColor((byte)bytes.X, (byte)bytes.Y, (byte)bytes.Z, (byte)(Math.Clamp(alpha, 0, 1) * 255));
    }

    /// <summary>The result has the alpha of the first color.</summary>
    public static SKColor Mix(SKColor from, SKColor to, float amount) =>
        ToColor(Vector3.Lerp(ToVector(from), ToVector(to), amount), from.Alpha / 255f);
}
