namespace Platform;

public abstract partial class SoundOutput
{
    /// <summary>Creates an output for the default audio device. If there is none, it logs one line and stays silent.</summary>
    public static SoundOutput OpenDevice() => new DeviceOutput(static mixer => new AudioThread(mixer));
}
