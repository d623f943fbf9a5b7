namespace Platform;

/// <summary>The player's loudspeakers. When the sound server ends, sounds go on unheard until it is back.</summary>
internal sealed class DeviceOutput(SdlSpeaker speaker) : SoundOutput
{
    private const float SecondsBetweenLooks = 1;

    private readonly SteppedOutput _silence = new(null);
    private SoundMixer _mixer = null!;
    private SpeakerThread? _thread;
    private float _sinceLook;

    public override void Dispose() => _thread?.Dispose();

    internal override void Start(SoundMixer mixer)
    {
        _mixer = mixer;
        _silence.Start(mixer);
        _thread = new SpeakerThread(speaker, mixer);
    }

    internal override void Step(float seconds)
    {
        _sinceLook += seconds;
        if (_sinceLook >= SecondsBetweenLooks)
        {
            _sinceLook = 0;
            if (_thread == null || SdlSpeaker.IsServerGone)
                Reopen();
        }

        if (_thread == null)
            _silence.Step(seconds);
    }

    private void Reopen()
    {
        _thread?.Dispose();
        _thread = SdlSpeaker.TryOpen(out _) is { } speaker ? new SpeakerThread(speaker, _mixer) : null;
    }
}
