namespace GameEngine.SoundNS;

/// <summary>One event as scripts hold it.</summary>
[LuaVisible]
public sealed class SoundInstance
{
    private string m_Event = "";
    private EventInstance? m_Instance;
    private SoundEvent? m_EventDescription;
    private bool m_IsOneshot;

    public SoundInstance()
    {
    }

    internal SoundInstance(EventInstance instance) => m_Instance = instance;

    /// <summary>Whether a stopped event may fade.</summary>
    public bool AllowFadeout { get; set; } = true;

    /// <summary>Sounds that are heard once are played anew beside the last one; others begin again.</summary>
    public void Play()
    {
        if (!SoundManager.CanPlay || m_Event == "")
            return;

        if (m_EventDescription is null or { IsLost: true })
            m_EventDescription = SoundManager.Runtime!.FindEvent(m_Event);
        if (m_EventDescription == null)
            return;

        if (!m_Event.StartsWith("snapshot", StringComparison.OrdinalIgnoreCase))
            m_IsOneshot = m_EventDescription.Info?.IsOneshot == true;
        if (m_IsOneshot)
            m_Instance = null;
        m_Instance ??= SoundManager.MakeInstance(m_EventDescription);
        m_Instance.Start();
    }

    public void Stop()
    {
        if (!SoundManager.CanPlay || m_Instance == null)
            return;

        m_Instance.Stop(AllowFadeout);
        m_Instance = null;
    }

    /// <summary>Chooses another event, and stops the present one.</summary>
    public void SetEvent(string eventName)
    {
        if (!SoundManager.CanPlay || m_Event == eventName)
            return;

        Stop();
        m_Event = eventName;
        m_EventDescription = SoundManager.Runtime!.FindEvent(eventName);
    }

    /// <param name="ignoreseekspeed">Whether the change is heard at once.</param>
    public void SetParameter(string? name, float value, bool ignoreseekspeed)
    {
        if (SoundManager.Runtime != null && name != null && float.IsFinite(value))
            m_Instance?.SetParameter(name, value, ignoreseekspeed);
    }

    /// <summary>Whether it sounds, or fades.</summary>
    public bool IsPlaying() => SoundManager.Runtime != null && m_Instance is { IsPlaying: true };
}
