namespace GameEngine.SoundNS;

/// <summary>One event as scripts hold it.</summary>
[LuaVisible]
public sealed class SoundInstance
{
    private string _eventName = "";
    private EventInstance? _instance;
    private SoundEvent? _event;

    public SoundInstance()
    {
    }

    internal SoundInstance(EventInstance instance) => _instance = instance;

    /// <summary>Whether a stopped event may fade.</summary>
    public bool AllowFadeout { get; set; } = true;

    /// <summary>Sounds that are heard once are played anew beside the last one; others begin again.</summary>
    public void Play()
    {
        if (!SoundManager.CanPlay || _eventName == "")
            return;

        if (_event is null or { IsLost: true })
            _event = SoundManager.Runtime!.FindEvent(_eventName);
        if (_event == null)
            return;

        if (_event.Info?.IsOneshot == true && !_eventName.StartsWith("snapshot", StringComparison.OrdinalIgnoreCase))
            _instance = null;
        _instance ??= SoundManager.MakeInstance(_event);
        _instance.Start();
    }

    public void Stop()
    {
        if (!SoundManager.CanPlay || _instance == null)
            return;

        _instance.Stop(AllowFadeout);
        _instance = null;
    }

    /// <summary>Chooses another event, and stops the present one.</summary>
    public void SetEvent(string eventName)
    {
        if (!SoundManager.CanPlay || _eventName == eventName)
            return;

        Stop();
        _eventName = eventName;
        _event = SoundManager.Runtime!.FindEvent(eventName);
    }

    /// <param name="ignoreseekspeed">Whether the change is heard at once.</param>
    public void SetParameter(string? name, float value, bool ignoreseekspeed)
    {
        if (SoundManager.Runtime != null && name != null && float.IsFinite(value))
            _instance?.SetParameter(name, value, ignoreseekspeed);
    }

    /// <summary>Whether it sounds, or fades.</summary>
    public bool IsPlaying() => SoundManager.Runtime != null && _instance is { IsPlaying: true };
}
