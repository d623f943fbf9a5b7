namespace Platform;

/// <summary>The game's clock. Times stay constant during a frame, except for <see cref="RealSeconds"/> and the dates.</summary>
public sealed class GameClock(TimeProvider source)
{
    /// <summary>Maximum real seconds per frame that count as game time, so objects don't jump after a hitch.</summary>
    private const double MaxDelta = 1.0 / 3;

    /// <summary>A higher scale would need more fixed steps per frame than the CPU can run.</summary>
    private const float MaxTimeScale = 1000;

    /// <summary>In game seconds. With shorter steps, a frame would need too many of them.</summary>
    private const float MinFixedStep = 0.0001f;

    private readonly long _start = source.GetTimestamp();
    private double _time;
    private double _unscaledTime;
    private double _sceneStart;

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
        set => field = value > MinFixedStep ? value : MinFixedStep;
    }
        = 0.02f;

    public float DeltaTime { get; private set; }

    public float UnscaledDeltaTime { get; private set; }

    public float Time => (float)_time;

    public float UnscaledTime => (float)_unscaledTime;

    /// <summary>Game seconds since the current scene was loaded.</summary>
    public float SceneTime => (float)(_time - _sceneStart);

    public int FrameCount { get; private set; }

    /// <summary>Real seconds since startup, at the moment of the call.</summary>
    public double RealSeconds => source.GetElapsedTime(_start).TotalSeconds;

    public DateTimeOffset LocalNow => source.GetLocalNow();

    public DateTimeOffset UtcNow => source.GetUtcNow();

    public FrameTime Frame => new(DeltaTime, UnscaledDeltaTime, Time, UnscaledTime);

    /// <summary>The underlying time provider. Other threads may use it for delays and timeouts.</summary>
    public TimeProvider TimeProvider => source;

    internal void BeginFrame()
    {
        var now = RealSeconds;
        var elapsed = now - _unscaledTime;
        _unscaledTime = now;
        UnscaledDeltaTime = (float)elapsed;

        var scaled = Math.Min(elapsed, MaxDelta) * TimeScale;
        _time += scaled;
        DeltaTime = (float)scaled;
        FrameCount++;
    }

    internal void BeginScene() => _sceneStart = _time;
}
