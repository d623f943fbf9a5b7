namespace Game.Extend.Effect;

/// <summary>Keeps its object's particle system running while the game is paused.</summary>
public sealed class EffectRealTime : Component, IStep
{
    private ParticleSystem? _particle;

    void IStep.Step(in FrameTime time)
    {
        if (_particle != null)
            RealTimeParticles.AdvanceIfPaused(_particle, time);
    }

    protected override void OnStart() => _particle = SceneObject.GetComponent<ParticleSystem>();
}
