namespace GameEngine.SoundNS;

// Volume and state of the mixer's buses. Unknown buses are ignored.
public static partial class SoundManager
{
    private const string MasterBus = "bus:/";

    public static void PauseAllEvents(bool paused)
    {
        if (FindBus(MasterBus) is { } bus)
            bus.Node.IsPaused = paused;
    }

    public static void MuteAllEvents(bool muted) => MuteBus(MasterBus, muted);

    public static void StopAllEvents() => StopBus(MasterBus);

    public static void MuteBus(string? name, bool mute)
    {
        if (FindBus(name) is { } bus)
            bus.Node.IsMuted = mute;
    }

    /// <summary>Stops all events of the bus at once, without fading out.</summary>
    public static void StopBus(string? name)
    {
        if (CanPlay)
            Runtime!.StopBus(name);
    }

    public static void SetBusVolume(string? name, float volume)
    {
        if (float.IsFinite(volume) && FindBus(name) is { } bus)
            bus.Volume = volume;
    }

    public static void SetVCAVolume(string? name, float volume)
    {
        if (float.IsFinite(volume) && CanPlay && Runtime!.FindVca(name) is { } vca)
            vca.Volume = volume;
    }

    private static SoundBus? FindBus(string? name) => CanPlay ? Runtime!.FindBus(name) : null;
}
