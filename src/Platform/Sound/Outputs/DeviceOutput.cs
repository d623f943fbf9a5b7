namespace Platform;

/// <summary>Mixes on its own thread, a little ahead of what is heard, so that a busy frame breaks nothing.</summary>
internal sealed class DeviceOutput(SdlSpeaker speaker) : SoundOutput
{
    /// <summary>16 milliseconds: longer than the runtime ever holds all threads.</summary>
    private const int BlocksAhead = 3;

    private Thread? _thread;
    private volatile bool _isEnding;

    public override void Dispose()
    {
        _isEnding = true;
        _thread?.Join();
        speaker.Dispose();
    }

    internal override void Start(SoundMixer mixer)
    {
        _thread = new Thread(() => Run(mixer)) { Name = "sound", IsBackground = true, Priority = ThreadPriority.Highest };
        _thread.Start();
    }

    internal override void Step(float seconds)
    {
    }

    private void Run(SoundMixer mixer)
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
    }
}
