namespace Platform;

/// <summary>Plays sounds. Its calls are for the main thread and never wait for the one that mixes.</summary>
public sealed class SoundSystem : IDisposable
{
    private readonly SoundMixer _mixer = new();
    private readonly ReadAhead _ahead = new();
    private readonly SoundOutput _output;
    private readonly List<SoundVoice> _voices = [];
    private readonly List<SoundListener> _listeners = [new()];

    internal SoundSystem(SoundOutput output)
    {
        _output = output;
        Master = new SoundNode(this, null);
        output.Start(_mixer);
    }

    /// <summary>Stands above all others.</summary>
    public SoundNode Master { get; }

    /// <summary>The nearest one hears a sound. There is always one.</summary>
    public IReadOnlyList<SoundListener> Listeners => _listeners;

    /// <summary>The voices that play, paused ones too.</summary>
    public IReadOnlyList<SoundVoice> Voices => _voices;

    public SoundListener AddListener()
    {
        var listener = new SoundListener();
        _listeners.Add(listener);
        return listener;
    }

    /// <summary>Removes the last listener, but never the first.</summary>
    public void RemoveListener()
    {
        if (_listeners.Count > 1)
            _listeners.RemoveAt(_listeners.Count - 1);
    }

    /// <summary>Begins a voice, once. A clip that can't be read is told and ends at once.</summary>
    public SoundVoice Play(SoundVoice voice)
    {
        if (voice.Output != null)
            throw new InvalidOperationException("A voice plays once; make another one.");

        voice.Output = voice.Node ?? Master;
        try
        {
            voice.Place(_listeners);
            var samples = Samples.Open(voice.Clip);
            _ahead.Add(samples);
            _mixer.Add(new PlayingVoice(voice, samples));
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
        _ahead.Dispose();
    }

    /// <summary>Lets sounds follow their objects, and forgets those that have ended.</summary>
    internal void Step(in FrameTime time)
    {
        for (var i = _voices.Count - 1; i >= 0; i--)
        {
            if (_voices[i].IsPlaying)
                _voices[i].Place(_listeners);
            else
                _voices.RemoveAt(i);
        }

        _output.Step(time.UnscaledDelta);
    }

    internal void Stop(SoundNode node, float fadeSeconds)
    {
        foreach (var voice in _voices)
        {
            if (voice.Output!.IsBelow(node))
                voice.Stop(fadeSeconds);
        }
    }
}
