namespace Platform;

/// <summary>Turns multisampling off on machines that are too slow for it.</summary>
/// <param name="isSoftware">Whether the CPU renders. Such frames don't wait for vsync, so the limit can be lower.</param>
internal sealed class AdaptiveMsaa(int maxSamples, bool isSoftware)
{
    private const int MaxSlowFrames = 90;

    /// <summary>Frames that take longer than this many seconds count as slow.</summary>
    private readonly double _maxSeconds = isSoftware ? 1.0 / 60 : 0.025;
    private int _slowFrames;

    /// <summary>Whether the window was ever focused. Always false without a window manager.</summary>
    private bool _wasFocused;

    /// <summary>Samples per pixel of the window's frame.</summary>
    public int Samples { get; private set; } = maxSamples;

    /// <summary>Records how long a frame took. Multisampling ends once there are far more slow frames than fast ones.</summary>
    public void RecordFrame(TimeSpan time, bool isFocused)
    {
        // Desktops throttle windows in the background, so their frame times don't count.
        _wasFocused |= isFocused;
        if (_wasFocused && !isFocused)
            return;

        _slowFrames = Math.Max(_slowFrames + (time.TotalSeconds > _maxSeconds ? 1 : -1), 0);
        if (_slowFrames >= MaxSlowFrames)
            Samples = 1;
    }
}
