namespace Platform;

/// <summary>
/// Mixes a little ahead of what is heard, so that a busy frame breaks nothing. Only this thread opens, watches and closes the
/// loudspeakers, since each of it may wait for the sound server.
/// </summary>
internal sealed class SpeakerThread : IDisposable
{
    /// <summary>16 milliseconds: longer than the runtime ever holds all threads.</summary>
    private const int BlocksAhead = 3;

    /// <summary>A second or a little more.</summary>
    private const int RoundsBetweenLooks = 400;

    /// <summary>Milliseconds until a server that is not there, or no longer, is looked for again.</summary>
    private const int Pause = 3000;

    /// <summary>A sound server that hangs must not keep the game from ending.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(2);

    private readonly SoundMixer _mixer;
    private readonly Thread _thread;
    private readonly ManualResetEvent _end = new(false);

    public SpeakerThread(SoundMixer mixer)
    {
        _mixer = mixer;
        _thread = new Thread(Run) { Name = "sound", IsBackground = true, Priority = ThreadPriority.Highest };
        _thread.Start();
    }

    public void Dispose()
    {
        _end.Set();
        _thread.Join(s_patience);
    }

    private void Run()
    {
        if (!TryPlay(out var reason))
            GameConsole.Log($"There is no sound: {reason}");

        while (!_end.WaitOne(Pause))
            TryPlay(out _);
    }

    /// <summary>Plays until the game or the sound server ends.</summary>
    private bool TryPlay(out string reason)
    {
        using var speaker = SdlSpeaker.TryOpen(out reason);
        if (speaker == null)
            return false;

        var block = new float[SoundMixer.BlockFrames * 2];
        for (var round = 1; !_end.WaitOne(2); round++)
        {
            if (round % RoundsBetweenLooks == 0 && SdlSpeaker.IsServerGone)
                break;

            // Counted, since a lost device takes whatever it gets.
            for (var i = 0; i < BlocksAhead && speaker.QueuedFrames < BlocksAhead * SoundMixer.BlockFrames; i++)
            {
                _mixer.Mix(block);
                speaker.Add(block);
            }
        }

        return true;
    }
}
