namespace Platform;

/// <summary>
/// Opens the audio device, and reopens it when its sound server or output is gone. Only
/// this thread uses the device, since every call may wait for the sound server.
/// </summary>
internal sealed class AudioThread : IDisposable
{
    private const int CheckIntervalMilliseconds = 1000;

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
        _thread = new Thread(Run) { Name = "sound", IsBackground = true };
        _thread.Start();
    }

    public void Dispose()
    {
        _exitRequested.Set();
        _thread.Join(s_exitTimeout);
    }

    private void Run()
    {
        var playedMilliseconds = Play(out var failureReason);
        if (failureReason != "")
            GameConsole.Log($"No sound: {failureReason}");

        // If only an output was removed, the server is still there, so the first attempt follows at once. A device that
        // is lost again and again is opened less often, since closing it takes time on the main thread.
        while (!_exitRequested.WaitOne(playedMilliseconds < RetryDelayMilliseconds ? RetryDelayMilliseconds : 0))
            playedMilliseconds = Play(out _);
    }

    /// <summary>Plays until the game ends or the sound server stops. Returns for how long; 0 if there is no device.</summary>
    private int Play(out string failureReason)
    {
        using var device = SdlAudioDevice.TryOpen(_mixer, out failureReason);
        if (device == null)
            return 0;

        var milliseconds = 0;
        while (!_exitRequested.WaitOne(CheckIntervalMilliseconds) && !device.HasSoundServerStopped())
            milliseconds += CheckIntervalMilliseconds;
        return milliseconds;
    }
}
