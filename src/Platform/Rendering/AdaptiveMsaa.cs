namespace Platform;

/// <summary>Turns multisampling off on machines that are too slow for it.</summary>
/// <param name="isSoftwareRenderer">Frames of a software renderer don't wait for vsync, so their limit can be lower.</param>
internal sealed class AdaptiveMsaa(int maxSamples, bool isSoftwareRenderer)
{
    /// <summary>Frames that take longer than this many seconds count as slow.</summary>
    private readonly double _maxFrameSeconds = isSoftwareRenderer ? 1.0 / 60 : 0.025;

    /// <summary>GPUs get more frames, since the first ones may be slow while the driver compiles shaders.</summary>
    private readonly int _maxSlowFrames = isSoftwareRenderer ? 15 : 90;
    private int _slowFrameCount;

    /// <summary>Whether the window was ever focused. Always false for hidden windows.</summary>
    private bool _hasBeenFocused;

    /// <summary>Samples per pixel of the window's frame.</summary>
    public int Samples { get; private set; } = maxSamples;

    /// <summary>Records how long a frame took. Multisampling ends once there are far more slow frames than fast ones.</summary>
    public void RecordFrameTime(TimeSpan time, bool isWindowFocused)
    {
        // Desktops throttle windows in the background, so their frame times don't count.
        _hasBeenFocused |= isWindowFocused;
        if (_hasBeenFocused && !isWindowFocused)
            return;

        _slowFrameCount = Math.Max(_slowFrameCount + (time.TotalSeconds > _maxFrameSeconds ? 1 : -1), 0);
        if (_slowFrameCount >= _maxSlowFrames)
            Samples = 1;
    }
}
