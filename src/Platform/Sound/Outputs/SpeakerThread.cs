namespace Platform;

/// <summary>Mixes a little ahead of what is heard, so that a busy frame breaks nothing. The loudspeakers are its own, and end with it.</summary>
internal sealed class SpeakerThread : IDisposable
{
    /// <summary>16 milliseconds: longer than the runtime ever holds all threads.</summary>
    private const int BlocksAhead = 3;

    /// <summary>A sound server that hangs must not keep the game from ending.</summary>
    private static readonly TimeSpan s_patience = TimeSpan.FromSeconds(2);

    private readonly Thread _thread;
    private volatile bool _isEnding;

    public SpeakerThread(SdlSpeaker speaker, SoundMixer mixer)
    {
        _thread = new Thread(() => Run(speaker, mixer)) { Name = "sound", IsBackground = true, Priority = ThreadPriority.Highest };
        _thread.Start();
    }

    public void Dispose()
    {
        _isEnding = true;
        _thread.Join(s_patience);
    }

    private void Run(SdlSpeaker speaker, SoundMixer mixer)
    {
        var block = new float[SoundMixer.BlockFrames * 2];
        while (!_isEnding)
        {
            // Counted, since a lost device takes whatever it gets.
            for (var i = 0; i < BlocksAhead && speaker.QueuedFrames < BlocksAhead * SoundMixer.BlockFrames; i++)
            {
                mixer.Mix(block);
                speaker.Add(block);
            }

            Thread.Sleep(2);
        }

        speaker.Dispose();
    }
}
