using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>The system's usual loudspeakers, stereo. For one thread, never the main one: any call may wait for the sound server.</summary>
internal sealed unsafe class SdlSpeaker : IDisposable
{
    private const int FrameBytes = 2 * sizeof(float);

    /// <summary>The driver that needs no server.</summary>
    private const string Cards = "alsa";

    /// <summary>The drivers of sound servers, the one that works with most of them first.</summary>
    private const string Servers = "pulseaudio,pipewire";

    private SDL_AudioStream* _stream;

    private SdlSpeaker(SDL_AudioStream* stream) => _stream = stream;

    /// <summary>Whether the sound server has ended. SDL finds a card again by itself, but no server.</summary>
    public static bool IsServerGone
    {
        get
        {
            using var devices = SDL_GetAudioPlaybackDevices();
            return devices is { Count: 0 } && SDL_GetCurrentAudioDriver() != Cards;
        }
    }

    public int QueuedFrames => SDL_GetAudioStreamQueued(_stream) / FrameBytes;

    /// <param name="reason">Why there is none.</param>
    public static SdlSpeaker? TryOpen(out string reason)
    {
        // SDL connects to a server only once.
        Disconnect();

        // Volume mixers show it.
        SDL_SetHint(SDL_HINT_APP_NAME, SDL_GetHint(SDL_HINT_APP_ID));

        // The usual size of a block delays each sound by 21 milliseconds.
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, SoundMixer.BlockFrames.ToString());
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            reason = SDL_GetError() ?? "";
            return null;
        }

        // Without a card this driver prints its search.
        var hasCard = SDL_GetCurrentAudioDriver() != Cards || Device.HasSoundCard;
        if (hasCard)
        {
            var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = SoundMixer.Rate };
            var stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, null, 0);
            if (stream != null && SDL_ResumeAudioStreamDevice(stream))
            {
                // Another driver would take the card from a server that is just starting again.
                SDL_SetHint(SDL_HINT_AUDIO_DRIVER, SDL_GetCurrentAudioDriver());
                reason = "";
                return new SdlSpeaker(stream);
            }
        }

        reason = hasCard ? SDL_GetError() ?? "" : "no sound card was found.";

        // From now on only a server is waited for: each search for cards would print its mistakes again.
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, Servers);
        Disconnect();
        return null;
    }

    public void Add(ReadOnlySpan<float> samples)
    {
        fixed (float* data = samples)
            SDL_PutAudioStreamData(_stream, (nint)data, samples.Length * sizeof(float));
    }

    /// <summary>SDL stays connected, so that nothing of it is taken down while the game ends.</summary>
    public void Dispose()
    {
        SDL_DestroyAudioStream(_stream);
        _stream = null;
    }

    /// <summary>Waits for the main thread's next frame: SDL tells it of lost devices, and would crash if they were gone by then.</summary>
    private static void Disconnect()
    {
        if (SDL_WasInit(SDL_InitFlags.SDL_INIT_AUDIO) != 0)
            SDL_RunOnMainThread(&Quit, 0, true);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Quit(nint data) => SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
}
