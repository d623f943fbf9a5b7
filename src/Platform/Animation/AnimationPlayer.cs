namespace Platform;

/// <summary>Plays one clip on its object and the objects below it.</summary>
public sealed class AnimationPlayer : Component, IAnimationStep
{
    private ClipTargets? _targets;
    private Pose[] _poses = [];

    /// <summary>Normalized time: grows by 1 with each run through the clip. A float would stop growing after some days.</summary>
    private double _time;

    [Saved]
    public AnimationClip? Clip
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            _targets = null;
            Stop();
        }
    }

    /// <summary>Whether the clip starts whenever the component is enabled.</summary>
    [Saved]
    public bool PlaysOnEnable { get; set; } = true;

    /// <summary>Whether the clip pauses while no camera sees the animated objects.</summary>
    [Saved]
    public bool PausesOffscreen { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>Plays the clip from the start.</summary>
    public void Play()
    {
        IsPlaying = Clip != null;
        _time = 0;
    }

    /// <summary>Stops the clip. The animated objects keep their pose.</summary>
    public void Stop() => IsPlaying = false;

    void IAnimationStep.AnimationStep(in FrameTime time)
    {
        if (!IsPlaying || Clip == null)
            return;

        if (_targets == null)
        {
            _targets = new ClipTargets(Transform, [Clip]);
            _poses = new Pose[_targets.Count];
        }

        if (PausesOffscreen && !_targets.WasVisible(Engine.Current.Clock.FrameCount))
            return;

        var before = _time;
        _time += time.DeltaTime / Clip.Duration;
        IsPlaying = Clip.Loops || _time < 1;
        _targets.Sample(0, Clip.GetProgress(_time), _poses);
        _targets.Apply(_poses);
        ClipEventSender.Send(Clip, SceneObject, before, IsPlaying ? _time : double.MaxValue);
    }

    protected internal override void OnEnabled()
    {
        if (PlaysOnEnable)
            Play();
    }

    protected internal override void OnDisabled() => Stop();
}
