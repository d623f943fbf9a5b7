namespace Game.Extend.Effect;

/// <summary>Keeps all particle systems in its object and its descendants running while the game is paused.</summary>
public sealed class EffectAllRealTime : Component, IStep
{
    private readonly List<ParticleSystem> _particles = [];

    void IStep.Step(in FrameTime time)
    {
        foreach (var particle in _particles)
        {
            if (particle != null && particle.SceneObject.ActiveInHierarchy)
                RealTimeParticles.AdvanceIfPaused(particle, time);
        }
    }

    protected override void OnStart() => SceneObject.GetAllInChildren(_particles, includeInactive: true);
}

/// <summary>Advances particle systems in real time while the game is paused.</summary>
internal static class RealTimeParticles
{
    /// <summary>Maximum time scale at which the game counts as paused.</summary>
    private const float MaxPausedTimeScale = 0.01f;

    public static void AdvanceIfPaused(ParticleSystem particles, in FrameTime time)
    {
        if (Engine.Current.Clock.TimeScale <= MaxPausedTimeScale)
            particles.Advance(time.UnscaledDeltaTime);
    }
}
