namespace Platform;

/// <summary>Easing functions, by the IDs that scripts pass.</summary>
public static class Easing
{
    private const float BackOvershoot = 1.70158f;
    private const float ElasticPeriod = 0.3f;

    /// <summary>
    /// 0 is the default (out quad) and 1 is linear. Then each function has an in, out and in-out variant: sine (2), quad (5), cubic (8),
    /// quart (11), quint (14), expo (17), circ (20), elastic (23), back (26) and bounce (29). 32 to 35 flash: evenly, in, out and in-out.
    /// </summary>
    public static float Ease(int easingId, float t)
    {
        const int OutQuad = 6;
        t = Math.Clamp(t, 0, 1);
        return easingId switch
        {
            1 => t,
            < 1 or > 35 => Ease(OutQuad, t),
            32 or 33 => Flash(t) * (easingId == 33 ? t : 1),
            34 => 1 - Flash(t) * (1 - t),
            35 => t < 0.5f ? Flash(t) * t * 2 : 1 - Flash(t) * (1 - t) * 2,
            _ => EaseCurve((easingId - 2) / 3, (easingId - 2) % 3, t),
        };
    }

    private static float EaseCurve(int curveIndex, int variant, float t) => variant switch
    {
        0 => EaseIn(curveIndex, t),
        1 => 1 - EaseIn(curveIndex, 1 - t),
        _ => t < 0.5f ? EaseIn(curveIndex, t * 2) / 2 : 1 - EaseIn(curveIndex, 2 - t * 2) / 2,
    };

    private static float EaseIn(int curveIndex, float t) => curveIndex switch
    {
        0 => 1 - MathF.Cos(t * MathF.PI / 2),
        1 => t * t,
        2 => t * t * t,
        3 => t * t * t * t,
        4 => t * t * t * t * t,
        5 => t == 0 ? 0 : MathF.Pow(2, 10 * (t - 1)),
        6 => 1 - MathF.Sqrt(1 - t * t),
        7 => t is 0 or 1 ? t : -MathF.Pow(2, 10 * (t - 1)) * MathF.Sin((t - 1 - ElasticPeriod / 4) * 2 * MathF.PI / ElasticPeriod),
        8 => t * t * ((BackOvershoot + 1) * t - BackOvershoot),
        _ => 1 - Bounce(1 - t),
    };

    private static float Bounce(float t) => t switch
    {
        < 1 / 2.75f => 7.5625f * t * t,
        < 2 / 2.75f => 7.5625f * (t - 1.5f / 2.75f) * (t - 1.5f / 2.75f) + 0.75f,
        < 2.5f / 2.75f => 7.5625f * (t - 2.25f / 2.75f) * (t - 2.25f / 2.75f) + 0.9375f,
        _ => 7.5625f * (t - 2.625f / 2.75f) * (t - 2.625f / 2.75f) + 0.984375f,
    };

    /// <summary>Goes from 0 to 1, back to 0 and again to 1.</summary>
    private static float Flash(float t) => 1 - MathF.Abs(1 - t * 3 % 2);
}
