namespace Game.Extend.Effect;

internal static class RealTimeParticles
{
    /// <summary>Maximum time scale at which the game counts as paused.</summary>
    private const float MaxPausedScale = 0.01f;

    public static void Step(ParticleSystem particles, in FrameTime time)
    {
        if (Engine.Current.Clock.TimeScale <= MaxPausedScale)
            particles.Advance(time.UnscaledDelta);
    }
}
