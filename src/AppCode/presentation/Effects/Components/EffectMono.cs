namespace Game.Extend.Effect;

/// <summary>Ends its object when its time is over, or when its particles and clips are.</summary>
public sealed class EffectMono : Component, IStep, IRunsOnce
{
    public bool isLoop;

    /// <summary>Seconds; 0: as long as what it shows.</summary>
    public float LifeTime;
    public bool isNeedMirror;

    /// <summary>1 for the side that sees it mirrored.</summary>
    public byte launcherForce;

    private float _left;

    void IStep.Step(in FrameTime time)
    {
        if (isLoop)
            return;

        _left -= time.Delta;
        if (_left >= 0)
            return;

        isLoop = true;
        SceneObject.DestroyNow();
    }

    protected override void OnStart()
    {
        if (isNeedMirror && launcherForce == 1)
            Transform.LocalScale = new Vector3(-1, 1, 1);
        _left = LifeTime > 0 ? LifeTime : FindLongest();
    }

    private float FindLongest()
    {
        List<ParticleSystem> particles = [];
        SceneObject.GetAllInChildren(particles);
        List<ClipPlayer> clips = [];
        SceneObject.GetAllInChildren(clips);
        return particles.Where(static system => system.IsPlaying).Select(static system => system.Duration + system.StartLifetime)
            .Concat(clips.Where(static player => player.IsPlaying && player.Clip != null).Select(static player => player.Clip!.Length))
            .DefaultIfEmpty().Max();
    }
}
