namespace Game.Extend.Effect;

/// <summary>Destroys its object when its lifetime is over, or when its particles and animations have ended.</summary>
public sealed class EffectMono : Component, IStep, INonPoolable
{
    public bool isLoop;

    /// <summary>In seconds. If 0, the longest particle system or animation determines the lifetime.</summary>
    public float LifeTime;

    /// <summary>Whether to mirror the effect if <see cref="launcherForce"/> is 1.</summary>
    public bool isNeedMirror;

    /// <summary>The side of the battle that launched the effect.</summary>
    public byte launcherForce;

    private float _secondsLeft;

    void IStep.Step(in FrameTime time)
    {
        if (isLoop)
            return;

        _secondsLeft -= time.DeltaTime;
        if (_secondsLeft >= 0)
            return;

        isLoop = true;
        SceneObject.DestroyNow();
    }

    protected override void OnStart()
    {
        if (isNeedMirror && launcherForce == 1)
            Transform.LocalScale = new Vector3(-1, 1, 1);
        _secondsLeft = LifeTime > 0 ? LifeTime : FindLongestDuration();
    }

    private float FindLongestDuration()
    {
        List<ParticleSystem> particles = [];
        SceneObject.GetAllInChildren(particles);
        List<AnimationPlayer> players = [];
        SceneObject.GetAllInChildren(players);
        return particles.Where(static system => system.IsPlaying).Select(static system => system.Duration + system.StartLifetime)
            .Concat(players.Where(static player => player.IsPlaying && player.Clip != null).Select(static player => player.Clip!.Duration))
            .DefaultIfEmpty().Max();
    }
}
