using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Platform;

/// <summary>
/// The default audio device, in stereo. SDL's playback thread mixes what it plays. Use this class on one
/// thread, but never on the main thread: any call may wait for the sound server.
/// </summary>
internal sealed unsafe class SdlAudioDevice : IDisposable
{
    /// <summary>
    /// Size of the device's buffer. Each block delays sounds by 5 milliseconds, but with fewer, sound stutters while all cores are busy.
    /// Drawing without a graphics card is enough for that.
    /// </summary>
    private const int BlocksPerBuffer = 6;

    /// <summary>PipeWire plays a power of two of frames at a time, so other sizes would only add delay.</summary>
    private const int BlocksPerPipeWireBuffer = 4;

    private const int SamplesPerBlock = SoundMixer.FramesPerBlock * 2;

    /// <summary>The driver that needs no sound server.</summary>
    private const string SoundCardDriver = "alsa";

    private const string PipeWireDriver = "pipewire";

    /// <summary>The drivers for sound servers. The first one works with most servers.</summary>
    private const string SoundServerDrivers = $"pulseaudio,{PipeWireDriver}";

    /// <summary>Whether the current thread has a raised priority. When the default output changes, SDL continues on a new thread.</summary>
    [ThreadStatic]
    private static bool s_hasThreadPriority;

    private readonly SoundMixer _mixer;
    private GCHandle<SdlAudioDevice> _handle;
    private SDL_AudioStream* _stream;
    private volatile bool _hasPlayed;

    private SdlAudioDevice(SoundMixer mixer)
    {
        _mixer = mixer;
        _handle = new(this);
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = SoundMixer.SampleRate };
        _stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &AddSamples, GCHandle<SdlAudioDevice>.ToIntPtr(_handle));
    }

    /// <summary>
    /// Held while SDL initializes its audio. If it finds no sound server, it frees a lock that it also takes whenever the main thread polls
    /// events, which would then change memory that has a new owner.
    /// </summary>
    public static Lock InitializationLock { get; } = new();

    /// <summary>Plays the mixer's sound on the default device.</summary>
    /// <param name="failureReason">Empty on success.</param>
    public static SdlAudioDevice? TryOpen(SoundMixer mixer, out string failureReason)
    {
        // SDL only connects to a sound server while it initializes its audio, so its audio has to be shut down first.
        ShutDownAudio();

        // Shown in volume mixers.
        SDL_SetHint(SDL_HINT_APP_NAME, SDL_GetHint(SDL_HINT_APP_ID));

        // By default, SDL gives the thread that looks for new devices the lowest priority. While all cores are busy, that thread would wait
        // for a core and hold a lock that playback needs. With this policy, it gets real-time priority if the system allows that, and
        // otherwise keeps its own. The playback thread must not get real-time priority: Linux kills programs whose real-time threads run
        // for too long without a pause, and mixing may start a garbage collection.
        SDL_SetHint(SDL_HINT_THREAD_PRIORITY_POLICY, "rr"u8);
        bool isInitialized;
        lock (InitializationLock)
            isInitialized = SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        SDL_ResetHint(SDL_HINT_THREAD_PRIORITY_POLICY);
        if (!isInitialized)
        {
            failureReason = SDL_GetError() ?? "";
            return null;
        }

        var blocksPerBuffer = SDL_GetCurrentAudioDriver() == PipeWireDriver ? BlocksPerPipeWireBuffer : BlocksPerBuffer;
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, (blocksPerBuffer * SoundMixer.FramesPerBlock).ToString());

        // Without a sound card, the ALSA driver prints errors.
        var hasCard = SDL_GetCurrentAudioDriver() != SoundCardDriver || Device.HasSoundCard;
        if (hasCard)
        {
            var device = new SdlAudioDevice(mixer);
            if (device._stream != null && SDL_ResumeAudioStreamDevice(device._stream))
            {
                // Stay with this driver: while a sound server restarts, another driver would take its sound card.
                SDL_SetHint(SDL_HINT_AUDIO_DRIVER, SDL_GetCurrentAudioDriver());
                failureReason = "";
                return device;
            }

            device.Dispose();
        }

        failureReason = hasCard ? SDL_GetError() ?? "" : "no sound card was found.";

        // From now on, only look for servers. Each search for sound cards would print its errors again.
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, SoundServerDrivers);
        ShutDownAudio();
        return null;
    }

    /// <summary>
    /// Whether the sound server has stopped. SDL doesn't reconnect by itself. Call this at
    /// most once per second, since a running server must have played something in between.
    /// </summary>
    public bool HasSoundServerStopped()
    {
        var driver = SDL_GetCurrentAudioDriver();
        if (driver == PipeWireDriver)
        {
            // SDL still lists all devices, but no longer plays.
            var hasPlayed = _hasPlayed;
            _hasPlayed = false;
            return !hasPlayed;
        }

        using var devices = SDL_GetAudioPlaybackDevices();
        if (driver == SoundCardDriver || devices == null)
            return false;

        // SDL only removes the device that was playing. It still lists the others.
        var name = SDL_GetAudioDeviceName(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK);
        for (var i = 0; i < devices.Count; i++)
        {
            if (SDL_GetAudioDeviceName(devices[i]) == name)
                return false;
        }

        return true;
    }

    /// <summary>Closes the device. SDL's audio stays initialized so that nothing has to be shut down while the game exits.</summary>
    public void Dispose()
    {
        SDL_DestroyAudioStream(_stream);
        _stream = null;
        _handle.Dispose();
    }

    /// <summary>Mixes what the device needs next. Called on SDL's playback thread.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void AddSamples(nint handle, SDL_AudioStream* stream, int neededByteCount, int totalByteCount)
    {
        var device = GCHandle<SdlAudioDevice>.FromIntPtr(handle).Target;
        device._hasPlayed = true;
        if (!s_hasThreadPriority)
        {
            // SDL does the same, but not for PipeWire.
            SDL_SetCurrentThreadPriority(SDL_ThreadPriority.SDL_THREAD_PRIORITY_TIME_CRITICAL);
            s_hasThreadPriority = true;
        }

        const int blockByteCount = SamplesPerBlock * sizeof(float);
        var block = stackalloc float[SamplesPerBlock];
        for (; neededByteCount > 0; neededByteCount -= blockByteCount)
        {
            device._mixer.Mix(new(block, SamplesPerBlock));
            SDL_PutAudioStreamData(stream, (nint)block, blockByteCount);
        }
    }

    /// <summary>
    /// Quits SDL's audio on the main thread, in its next frame. SDL notifies that
    /// thread of lost devices, and would crash if another thread deleted them first.
    /// </summary>
    private static void ShutDownAudio()
    {
        if (SDL_WasInit(SDL_InitFlags.SDL_INIT_AUDIO) != 0)
            SDL_RunOnMainThread(&Quit, 0, true);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Quit(nint data) => SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
}
