namespace Artwork;

/// <summary>Numbers that change over a clip.</summary>
internal static class Motion
{
    /// <summary>Swings from 0 to 1, to -1 and back, once a clip.</summary>
    /// <param name="late">How much of a swing it lags behind, from 0 to 1.</param>
    public static float Wave(float time, float late = 0) => MathF.Sin((time - late) * MathF.Tau);

    /// <summary>Goes smoothly through values at their times, which grow; resting at each of them.</summary>
    public static float Keys(float time, params ReadOnlySpan<(float Time, float Value)> keys)
    {
        for (var i = 1; i < keys.Length; i++)
        {
            if (time <= keys[i].Time)
                return float.Lerp(keys[i - 1].Value, keys[i].Value, Tint.Step(keys[i - 1].Time, keys[i].Time, time));
        }

        return keys[^1].Value;
    }
}
