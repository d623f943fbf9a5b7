namespace Platform;

/// <summary>The player's loudspeakers. While they take nothing, as when the sound server has ended or hangs, sounds go on unheard.</summary>
/// <param name="play">Begins to mix for them on another thread, until it is disposed.</param>
internal sealed class DeviceOutput(Func<SoundMixer, IDisposable> play) : SoundOutput
{
    /// <summary>Seconds; loudspeakers that work take the next block sooner.</summary>
    private const float Patience = 0.2f;

    /// <summary>Seconds; whoever lets a stopped game go on would wait until all that has passed is mixed.</summary>
    private const float LongestFrame = 1;

    private readonly SteppedOutput _silence = new(null);
    private SoundMixer _mixer = null!;
    private IDisposable? _speakers;
    private int _blocks;
    private float _sinceTaken;

    public override void Dispose() => _speakers?.Dispose();

    internal override void Start(SoundMixer mixer)
    {
        _mixer = mixer;
        _silence.Start(mixer);
        _speakers = play(mixer);
    }

    internal override void Step(float seconds)
    {
        _sinceTaken = _mixer.Blocks == _blocks ? _sinceTaken + seconds : 0;
        if (_sinceTaken > Patience)
            _silence.Step(Math.Min(seconds, LongestFrame));
        _blocks = _mixer.Blocks;
    }
}
