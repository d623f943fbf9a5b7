namespace GameEngine.SoundNS;

/// <summary>
/// Lets scripts play, stop and change a sound event. Each start of a one-shot event is a new <see cref="SoundEventInstance"/>.
/// </summary>
[LuaVisible]
public sealed class SoundInstance
{
    private string _eventName = "";
    private SoundEventInstance? _instance;
    private SoundEvent? _event;

    public SoundInstance()
    {
    }

    internal SoundInstance(SoundEventInstance instance) => _instance = instance;

    /// <summary>Whether the event may fade out when it is stopped.</summary>
    public bool AllowFadeout { get; set; } = true;

    /// <summary>Starts the event. Previous sounds of a one-shot event continue; any other event restarts.</summary>
    public void Play()
    {
        if (!SoundManager.CanPlay || _eventName == "")
            return;

        if (_event is null or { IsMissing: true })
            _event = SoundManager.Runtime!.FindEvent(_eventName);
        if (_event == null)
            return;

        if (_event.Info?.IsOneshot == true && !_eventName.StartsWith("snapshot", StringComparison.OrdinalIgnoreCase))
            _instance = null;
        _instance ??= SoundManager.CreateInstance(_event);
        _instance.Start();
    }

    public void Stop()
    {
        if (!SoundManager.CanPlay || _instance == null)
            return;

        _instance.Stop(AllowFadeout);
        _instance = null;
    }

    /// <summary>Stops the current event and selects another one.</summary>
    public void SetEvent(string eventName)
    {
        if (!SoundManager.CanPlay || _eventName == eventName)
            return;

        Stop();
        _eventName = eventName;
        _event = SoundManager.Runtime!.FindEvent(eventName);
    }

    /// <param name="ignoreseekspeed">Whether to change the parameter immediately instead of gradually.</param>
    public void SetParameter(string? name, float value, bool ignoreseekspeed)
    {
        if (SoundManager.Runtime != null && name != null && float.IsFinite(value))
            _instance?.SetParameter(name, value, ignoreseekspeed);
    }

    /// <summary>Whether the event is playing, fading out or waiting for its bank.</summary>
    public bool IsPlaying() => SoundManager.Runtime != null && _instance is { IsPlaying: true };
}
