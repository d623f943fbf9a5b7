namespace GameEngine.SoundNS;

/// <summary>A single playback of a <see cref="SoundEvent"/>, with its own position and parameters.</summary>
internal sealed class EventInstance(SoundSystem sound, SoundEvent source)
{
    private readonly Dictionary<string, float> _parameters = [];
    private SoundVoice?[] _voices = [];

    /// <summary>Fixed position in the world, or null.</summary>
    public Vector3? Position { get; init; }

    /// <summary>The object whose position the event follows, or null.</summary>
    public Transform? Target { get; init; }

    /// <summary>Whether the event is playing, fading out or waiting for its bank.</summary>
    public bool IsPlaying => Array.Exists(_voices, static voice => voice is { IsPlaying: true }) || source.IsWaiting(this);

    /// <summary>Starts or restarts the event.</summary>
    public void Start()
    {
        Stop(fades: false);

        // The target may have been destroyed while the bank was being loaded.
        if (Target is { IsDestroyed: true })
            return;

        if (source.Info is { } info)
            _voices = [.. info.Layers.Select((layer, index) => Play(info, layer, index))];
        else if (!source.IsMissing)
            source.AddWaiting(this);
    }

    public void Stop(bool fades)
    {
        source.StopWaiting(this);
        foreach (var voice in _voices)
            voice?.Stop(fades ? source.Info!.FadeOut : 0);
    }

    /// <param name="isImmediate">Whether to change the parameter immediately instead of gradually.</param>
    public void SetParameter(string name, float value, bool isImmediate)
    {
        _parameters[name] = value;
        for (var i = 0; i < _voices.Length; i++)
        {
            if (source.Info!.Layers[i].Parameter == name)
                _voices[i]?.FadeTo(value, isImmediate ? 0 : source.Info.ParameterFade);
        }
    }

    private SoundVoice? Play(EventInfo info, EventLayer layer, int index)
    {
        var clip = source.PickClip(index);
        if (clip == null)
            return null;

        var voice = new SoundVoice(clip)
        {
            Node = source.Node,
            Loops = info.Loops,
            FadeIn = info.FadeIn,
            Volume = layer.Volume,
            Pitch = source.PickPitch(layer),
            Position = Position,
            Target = Target,
            NearDistance = info.MinDistance,
            FarDistance = info.MaxDistance,
        };
        if (layer.Parameter != null)
            voice.FadeTo(_parameters.GetValueOrDefault(layer.Parameter), 0);
        return sound.Play(voice);
    }
}
