using static SDL.SDL3;

namespace Platform;

public abstract partial class SoundOutput
{
    /// <summary>
    /// Creates an output for the default audio device. Without one, it logs one line and keeps looking for a sound server.
    /// </summary>
    public static SoundOutput OpenDevice()
    {
        // If PipeWire is only partly installed, its library prints errors at each search for a sound server. Keep the user's own log level.
        SDL_setenv_unsafe("PIPEWIRE_DEBUG"u8, "0"u8, 0);
        return new DeviceOutput(static mixer => new AudioThread(mixer));
    }
}
