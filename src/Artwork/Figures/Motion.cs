namespace Artwork;

/// <summary>Animation curves for clips.</summary>
internal static class Motion
{
    /// <summary>A sine wave from -1 to 1, with one period per clip.</summary>
    /// <param name="delay">The phase shift, as a fraction of the period.</param>
    public static float Wave(float time, float delay = 0) => MathF.Sin((time - delay) * MathF.Tau);

    /// <summary>Interpolates smoothly between keyframes, which must be in order. The curve is flat at each keyframe.</summary>
    public static float Ease(float time, params ReadOnlySpan<(float Time, float Value)> keys)
    {
        for (var i = 1; i < keys.Length; i++)
        {
            if (time <= keys[i].Time)
                return float.Lerp(keys[i - 1].Value, keys[i].Value, Interpolation.SmoothStep(keys[i - 1].Time, keys[i].Time, time));
        }

        return keys[^1].Value;
    }
}
