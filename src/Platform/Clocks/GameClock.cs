namespace Platform;

/// <summary>The game's clock. Times stay constant during a frame, except for <see cref="RealSeconds"/> and the dates.</summary>
public sealed class GameClock(TimeProvider timeProvider)
{
    /// <summary>Maximum real seconds per frame that count as game time, so objects don't jump after a hitch.</summary>
    private const double MaxDeltaTime = 1.0 / 3;

    /// <summary>A higher scale would need more fixed steps per frame than the CPU can run.</summary>
    private const float MaxTimeScale = 1000;

    /// <summary>In game seconds. With shorter steps, a frame would need too many of them.</summary>
    private const float MinFixedDeltaTime = 0.0001f;

    /// <summary>In seconds, about nine hours. Larger times are too coarse for shaders: after a week, water would move 16 times per second.</summary>
    private const double ShaderTimePeriod = 1 << 15;

    private readonly long _startTimestamp = timeProvider.GetTimestamp();
    private double _time;
    private double _unscaledTime;
    private double _sceneStartTime;

    /// <summary>Game seconds per real second, from 0 (paused) to 1000. Negative values become 0.</summary>
    public float TimeScale
    {
        get;
        set => field = value > 0 ? Math.Min(value, MaxTimeScale) : 0;
    }
        = 1;

    /// <summary>Game seconds between fixed steps.</summary>
    public float FixedDeltaTime
    {
        get;
        set => field = value > MinFixedDeltaTime ? value : MinFixedDeltaTime;
    }
        = 0.02f;

    public float DeltaTime { get; private set; }

    public float UnscaledDeltaTime { get; private set; }

    public float Time => (float)_time;

    public float UnscaledTime => (float)_unscaledTime;

    /// <summary>Game seconds since the current scene was loaded.</summary>
    public float SceneTime => (float)(_time - _sceneStartTime);

    public int FrameCount { get; private set; }

    /// <summary>Real seconds since startup, at the moment of the call.</summary>
    public double RealSeconds => timeProvider.GetElapsedTime(_startTimestamp).TotalSeconds;

    public DateTimeOffset LocalNow => timeProvider.GetLocalNow();

    public DateTimeOffset UtcNow => timeProvider.GetUtcNow();

    public FrameTime Frame => new(DeltaTime, UnscaledDeltaTime, Time, UnscaledTime);

    /// <summary>
    /// The times for shaders: game time, scene time, duration of the frame, and real time. The first and the last start over every nine hours.
    /// </summary>
    internal Vector4 ShaderTimes =>
        new((float)(_time % ShaderTimePeriod), SceneTime, DeltaTime, (float)(_unscaledTime % ShaderTimePeriod));

    /// <summary>The underlying time provider. Other threads may use it for delays and timeouts.</summary>
    public TimeProvider TimeProvider => timeProvider;

    internal void BeginFrame()
    {
        var now = RealSeconds;
        var elapsed = now - _unscaledTime;
        _unscaledTime = now;
        UnscaledDeltaTime = (float)elapsed;

        var scaled = Math.Min(elapsed, MaxDeltaTime) * TimeScale;
        _time += scaled;
        DeltaTime = (float)scaled;
        FrameCount++;
    }

    internal void BeginScene() => _sceneStartTime = _time;
}
