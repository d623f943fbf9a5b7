namespace Platform;

/// <summary>The times of the running game. All but <see cref="RealSeconds"/> stand still during a frame.</summary>
public sealed class GameClock(TimeProvider source)
{
    /// <summary>A longer frame counts as this long in game time, so that a hitch does not throw movers around.</summary>
    private const double LongestDelta = 1.0 / 3;

    /// <summary>Above it, the fixed steps of a frame would take longer than the frame.</summary>
    private const float HighestTimeScale = 1000;

    /// <summary>Shorter steps would be too many for one frame.</summary>
    private const float ShortestFixedStep = 0.0001f;

    private readonly long _start = source.GetTimestamp();
    private double _time;
    private double _unscaledTime;
    private double _sceneStart;

    /// <summary>The speed of game time, up to 1000; 0 stops it, and it never runs backwards.</summary>
    public float TimeScale
    {
        get;
        set => field = value > 0 ? Math.Min(value, HighestTimeScale) : 0;
    }
        = 1;

    /// <summary>Game seconds between two fixed steps.</summary>
    public float FixedDeltaTime
    {
        get;
        set => field = value > ShortestFixedStep ? value : ShortestFixedStep;
    }
        = 0.02f;

    public float DeltaTime { get; private set; }

    public float UnscaledDeltaTime { get; private set; }

    public float Time => (float)_time;

    public float UnscaledTime => (float)_unscaledTime;

    /// <summary>Game seconds since the current scene was loaded.</summary>
    public float SceneTime => (float)(_time - _sceneStart);

    public int FrameCount { get; private set; }

    /// <summary>Real seconds since start, right now.</summary>
    public double RealSeconds => source.GetElapsedTime(_start).TotalSeconds;

    public DateTimeOffset LocalNow => source.GetLocalNow();

    public DateTimeOffset UtcNow => source.GetUtcNow();

    public FrameTime Frame => new(DeltaTime, UnscaledDeltaTime, Time, UnscaledTime);

    /// <summary>The source of real time, for code that waits on other threads.</summary>
    public TimeProvider Source => source;

    internal void BeginFrame()
    {
        var now = RealSeconds;
        var passed = now - _unscaledTime;
        _unscaledTime = now;
        UnscaledDeltaTime = (float)passed;

        var scaled = Math.Min(passed, LongestDelta) * TimeScale;
        _time += scaled;
        DeltaTime = (float)scaled;
        FrameCount++;
    }

    internal void BeginScene() => _sceneStart = _time;
}
