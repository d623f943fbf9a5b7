namespace Platform;

/// <summary>Plays sounds. Called on the main thread, and never waits for the mixing thread.</summary>
public sealed class SoundSystem : IDisposable
{
    private readonly SoundMixer _mixer = new();
    private readonly SoundPrefetcher _prefetcher = new();
    private readonly SoundOutput _output;
    private readonly List<SoundVoice> _voices = [];
    private readonly List<SoundListener> _listeners = [new()];

    internal SoundSystem(SoundOutput output)
    {
        _output = output;
        Master = new SoundNode(this, null);
        output.Start(_mixer);
    }

    /// <summary>The node above all others.</summary>
    public SoundNode Master { get; }

    /// <summary>Each sound is heard by the nearest listener. There is always at least one.</summary>
    public IReadOnlyList<SoundListener> Listeners => _listeners;

    /// <summary>The voices that are playing, including paused ones.</summary>
    public IReadOnlyList<SoundVoice> Voices => _voices;

    public SoundListener AddListener()
    {
        var listener = new SoundListener();
        _listeners.Add(listener);
        return listener;
    }

    /// <summary>Removes the last listener, unless it is the only one.</summary>
    public void RemoveListener()
    {
        if (_listeners.Count > 1)
            _listeners.RemoveAt(_listeners.Count - 1);
    }

    /// <summary>Starts a voice, which can play only once. If its clip can't be read, logs a warning, and the voice ends at once.</summary>
    public SoundVoice Play(SoundVoice voice)
    {
        if (voice.OutputNode != null)
            throw new InvalidOperationException("A voice can play only once. Create a new one.");

        voice.OutputNode = voice.Node ?? Master;
        try
        {
            voice.UpdateGains(_listeners);
            var decoder = SoundDecoder.Open(voice.Clip);
            _prefetcher.Add(decoder);
            _mixer.Add(new PlayingVoice(voice, decoder));
            _voices.Add(voice);
        }
        catch (Exception exception) when (exception is InvalidDataException or ArgumentException or IOException)
        {
            voice.MarkEnded();
            GameConsole.Warn($"The sound {voice.Clip.Name} can't be played: {exception.Message}");
        }

        return voice;
    }

    public void Dispose()
    {
        _output.Dispose();
        _prefetcher.Dispose();
    }

    /// <summary>Updates the position of sounds that follow an object, and removes voices that have ended.</summary>
    internal void Step(in FrameTime time)
    {
        for (var i = _voices.Count - 1; i >= 0; i--)
        {
            if (_voices[i].IsPlaying)
                _voices[i].UpdateGains(_listeners);
            else
                _voices.RemoveAt(i);
        }

        _output.Step(time.UnscaledDeltaTime);
    }

    internal void Stop(SoundNode node, float fadeSeconds)
    {
        foreach (var voice in _voices)
        {
            if (voice.OutputNode!.IsSameOrBelow(node))
                voice.Stop(fadeSeconds);
        }
    }
}
