namespace Platform;

/// <summary>
/// The default audio device. While it accepts no data, such as when the sound server has stopped or hangs, sounds continue silently.
/// </summary>
/// <param name="startDevice">Starts mixing for the device on another thread. Disposing the result stops it.</param>
internal sealed class DeviceOutput(Func<SoundMixer, IDisposable> startDevice) : SoundOutput
{
    /// <summary>After this many seconds without progress, the device counts as stopped.</summary>
    private const float StallTimeoutSeconds = 0.2f;

    /// <summary>Maximum seconds mixed per frame. Otherwise, the game would freeze after being suspended for a long time.</summary>
    private const float MaxSecondsPerFrame = 1;

    private readonly FrameDrivenOutput _silentOutput = new(null);
    private SoundMixer _mixer = null!;
    private IDisposable? _device;
    private int _lastMixedBlockCount;
    private float _stalledSeconds;

    public override void Dispose() => _device?.Dispose();

    internal override void Start(SoundMixer mixer)
    {
        _mixer = mixer;
        _silentOutput.Start(mixer);
        _device = startDevice(mixer);
    }

    internal override void Step(float seconds)
    {
        _stalledSeconds = _mixer.MixedBlockCount == _lastMixedBlockCount ? _stalledSeconds + seconds : 0;
        if (_stalledSeconds > StallTimeoutSeconds)
            _silentOutput.Step(Math.Min(seconds, MaxSecondsPerFrame));
        _lastMixedBlockCount = _mixer.MixedBlockCount;
    }
}
