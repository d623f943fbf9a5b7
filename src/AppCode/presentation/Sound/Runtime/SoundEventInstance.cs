namespace GameEngine.SoundNS;

/// <summary>A single playback of a <see cref="SoundEvent"/>, with its own position and parameters.</summary>
internal sealed class SoundEventInstance(SoundSystem soundSystem, SoundEvent soundEvent)
{
    private readonly Dictionary<string, float> _parameters = [];
    private SoundVoice?[] _voices = [];

    /// <summary>Fixed position in the world, or null.</summary>
    public Vector3? Position { get; init; }

    public Transform? FollowedTransform { get; init; }

    /// <summary>Whether the event is playing, fading out or waiting for its bank.</summary>
    public bool IsPlaying => Array.Exists(_voices, static voice => voice is { IsPlaying: true }) || soundEvent.IsWaiting(this);

    /// <summary>Starts or restarts the event.</summary>
    public void Start()
    {
        Stop(fades: false);

        // The followed object may have been destroyed while the bank was being loaded.
        if (FollowedTransform is { IsDestroyed: true })
            return;

        if (soundEvent.Info is { } info)
            _voices = [.. info.Layers.Select((layer, index) => Play(info, layer, index))];
        else if (!soundEvent.IsMissing)
            soundEvent.StartWaiting(this);
    }

    public void Stop(bool fades)
    {
        soundEvent.StopWaiting(this);
        foreach (var voice in _voices)
            voice?.Stop(fades ? soundEvent.Info!.FadeOut : 0);
    }

    /// <param name="isImmediate">Whether to change the parameter immediately instead of gradually.</param>
    public void SetParameter(string name, float value, bool isImmediate)
    {
        _parameters[name] = value;
        for (var i = 0; i < _voices.Length; i++)
        {
            if (soundEvent.Info!.Layers[i].Parameter == name)
                _voices[i]?.FadeTo(value, isImmediate ? 0 : soundEvent.Info.ParameterFade);
        }
    }

    private SoundVoice? Play(SoundEventInfo info, SoundEventLayer layer, int index)
    {
        var clip = soundEvent.PickClip(index);
        if (clip == null)
            return null;

        var voice = new SoundVoice(clip)
        {
            Node = soundEvent.Node,
            Loops = info.Loops,
            FadeInSeconds = info.FadeIn,
            Volume = layer.Volume,
            Pitch = soundEvent.PickPitch(layer),
            Position = Position,
            FollowedTransform = FollowedTransform,
            FullVolumeDistance = info.MinDistance,
            SilenceDistance = info.MaxDistance,
        };
        if (layer.Parameter != null)
            voice.FadeTo(_parameters.GetValueOrDefault(layer.Parameter), 0);
        return soundSystem.Play(voice);
    }
}
