namespace Platform;

// What the desktop's own library plays.
public abstract partial class SoundOutput
{
    /// <summary>The player's loudspeakers; silence, with one line, where there are none.</summary>
    public static SoundOutput OpenDevice() => new DeviceOutput(static mixer => new SpeakerThread(mixer));
}
