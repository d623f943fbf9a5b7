namespace Platform;

public abstract partial class SoundOutput
{
    /// <summary>
    /// Creates an output for the default audio device. Without one, it logs one line and keeps looking for a sound server.
    /// </summary>
    public static SoundOutput OpenDevice() => new DeviceOutput(static mixer => new AudioThread(mixer));
}
