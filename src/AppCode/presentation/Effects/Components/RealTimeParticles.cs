namespace Game.Extend.Effect;

internal static class RealTimeParticles
{
    /// <summary>The game counts as standing still up to this speed.</summary>
    private const float Still = 0.01f;

    public static void Step(ParticleSystem particles, in FrameTime time)
    {
        if (Engine.Current.Clock.TimeScale <= Still)
            particles.Advance(time.UnscaledDelta);
    }
}
