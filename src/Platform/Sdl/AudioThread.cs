namespace Platform;

/// <summary>
/// Mixes sound slightly ahead of time so that slow frames don't interrupt it. Only
/// this thread uses the audio device, since every call may wait for the sound server.
/// </summary>
internal sealed class AudioThread : IDisposable
{
    /// <summary>
    /// Number of blocks mixed in advance: those that the device takes at once, and two more for short garbage collections, which suspend all
    /// threads.
    /// </summary>
    private const int MaxQueuedBlocks = SdlAudioDevice.BlocksPerBuffer + 2;

    /// <summary>Number of 2-millisecond waits between checks of the sound server: about one second.</summary>
    private const int WaitsBetweenServerChecks = 400;

    /// <summary>Milliseconds between attempts to connect to a sound server.</summary>
    private const int RetryDelayMilliseconds = 3000;

    /// <summary>A sound server that hangs must not prevent the game from exiting.</summary>
    private static readonly TimeSpan s_exitTimeout = TimeSpan.FromSeconds(2);

    private readonly SoundMixer _mixer;
    private readonly Thread _thread;
    private readonly ManualResetEvent _exitRequested = new(false);

    public AudioThread(SoundMixer mixer)
    {
        _mixer = mixer;
        _thread = new Thread(Run) { Name = "sound", IsBackground = true, Priority = ThreadPriority.Highest };
        _thread.Start();
    }

    public void Dispose()
    {
        _exitRequested.Set();
        _thread.Join(s_exitTimeout);
    }

    private void Run()
    {
        var hasPlayed = TryPlay(out var reason);
        if (!hasPlayed)
            GameConsole.Log($"No sound: {reason}");

        // If only an output was removed, the server is still there, so the first attempt follows at once.
        while (!_exitRequested.WaitOne(hasPlayed ? 0 : RetryDelayMilliseconds))
            hasPlayed = TryPlay(out _);
    }

    /// <summary>Plays until the game ends or the sound server stops. Returns false if there is no device.</summary>
    private bool TryPlay(out string failureReason)
    {
        using var device = SdlAudioDevice.TryOpen(out failureReason);
        if (device == null)
            return false;

        var block = new float[SoundMixer.FramesPerBlock * 2];
        for (var wait = 1; !_exitRequested.WaitOne(2); wait++)
        {
            if (wait % WaitsBetweenServerChecks == 0 && device.HasSoundServerStopped())
                break;

            // The number of blocks is limited, because a lost device accepts any amount.
            for (var i = 0; i < MaxQueuedBlocks && device.QueuedFrameCount < MaxQueuedBlocks * SoundMixer.FramesPerBlock; i++)
            {
                _mixer.Mix(block);
                device.Add(block);
            }
        }

        return true;
    }
}
