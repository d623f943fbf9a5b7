namespace Game.Extend.Effect;

/// <summary>Lets its object's particles move while the game stands still.</summary>
public sealed class EffectRealTime : Component, IStep
{
    private ParticleSystem? _particle;

    void IStep.Step(in FrameTime time)
    {
        if (_particle != null)
            RealTimeParticles.Step(_particle, time);
    }

    protected override void OnStart() => _particle = SceneObject.GetComponent<ParticleSystem>();
}
