namespace Artwork;

/// <summary>Interpolation functions that .NET doesn't have.</summary>
internal static class Interpolation
{
    /// <summary>Smoothstep: 0 below the first value, 1 above the second, smooth between them.</summary>
    public static float SmoothStep(float from, float to, float value)
    {
        var t = Math.Clamp((value - from) / (to - from), 0, 1);
        return t * t * (3 - 2 * t);
    }
}
