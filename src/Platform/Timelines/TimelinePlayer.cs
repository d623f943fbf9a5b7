namespace Platform;

/// <summary>Plays a timeline in game time.</summary>
public sealed class TimelinePlayer : Component, IAnimationStep
{
    private ITimelineMixer?[] _mixers = [];
    private double _time;
    private double _previousTime;

    private bool _isFirstFrame;

    /// <summary>Whether <see cref="Time"/> was set since the last frame.</summary>
    private bool _isSeekPending;

    [Saved]
    public Timeline? Timeline
    {
        get;
        set
        {
            if (field == value)
                return;

            Stop();
            field = value;
        }
    }

    /// <summary>Whether the timeline starts whenever this component is enabled.</summary>
    [Saved]
    public bool PlaysOnEnable { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>In seconds from the start. While the timeline plays, a new value takes effect in the next frame.</summary>
    public double Time
    {
        get => _time;
        set
        {
            _time = Math.Clamp(value, 0, Duration);
            _isSeekPending = true;
        }
    }

    /// <summary>In seconds.</summary>
    public double Duration => Timeline == null ? 0 : Timeline.Duration;

    /// <summary>Plays from <see cref="Time"/>, which is 0 by default. Does nothing if the timeline already plays.</summary>
    public void Play()
    {
        if (IsPlaying || Timeline == null)
            return;

        CreateMixers();
        _previousTime = _time;
        _isFirstFrame = IsPlaying = true;
    }

    /// <summary>Stops the timeline and resets its time to 0.</summary>
    public void Stop()
    {
        _mixers = [];
        _time = 0;
        _isSeekPending = IsPlaying = false;
    }

    /// <summary>Shows the timeline at a given time without playing it. Does nothing while it plays.</summary>
    public void Preview(double time)
    {
        if (IsPlaying || Timeline == null)
            return;

        if (_mixers.Length == 0)
            CreateMixers();
        var before = _time;
        Time = time;
        Process(new TimelineFrame(before, _time, IsSeek: true, IsPreview: true));
    }

    void IAnimationStep.AnimationStep(in FrameTime time)
    {
        if (!IsPlaying)
            return;

        if (!_isFirstFrame && !_isSeekPending)
            _time = Math.Min(_time + time.DeltaTime, Duration);
        var frame = new TimelineFrame(_previousTime, _time, _isSeekPending, IsPreview: false);
        _previousTime = _time;
        _isFirstFrame = _isSeekPending = false;
        Process(frame);

        // A mixer may have set the time or restarted the timeline.
        if (_time >= Duration && !_isFirstFrame && !_isSeekPending)
            Stop();
    }

    protected internal override void OnEnabled()
    {
        if (PlaysOnEnable)
            Play();
    }

    protected internal override void OnDisabled() => Stop();

    private void CreateMixers() => _mixers = [.. Timeline!.Tracks.Select(CreateMixer)];

    private ITimelineMixer? CreateMixer(TimelineTrack track)
    {
        try
        {
            if (TimelineMixers.FindFactory(track.Type) is { } factory)
                return factory(track.Clips);

            GameConsole.Warn($"{Timeline!.Name}: there is no mixer for tracks of type \"{track.Type}\".");
        }
        catch (Exception exception)
        {
            GameConsole.LogException(exception);
        }

        return null;
    }

    private void Process(in TimelineFrame frame)
    {
        // A mixer may stop or restart the timeline.
        var mixers = _mixers;
        for (var i = 0; i < mixers.Length && _mixers == mixers; i++)
        {
            try
            {
                mixers[i]?.Process(frame);
            }
            catch (Exception exception)
            {
                // The other tracks continue.
                mixers[i] = null;
                GameConsole.LogException(exception);
            }
        }
    }
}

/// <summary>The time of a timeline in one frame.</summary>
/// <param name="PreviousTime">Time in the previous frame, in seconds.</param>
/// <param name="Time">Current time, in seconds.</param>
/// <param name="IsSeek">Whether the time was set, instead of advanced by playing.</param>
/// <param name="IsPreview">Whether this is a preview of a timeline that doesn't play.</param>
public readonly record struct TimelineFrame(double PreviousTime, double Time, bool IsSeek, bool IsPreview);
