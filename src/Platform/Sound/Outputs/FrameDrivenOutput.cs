namespace Platform;

/// <summary>In each frame, mixes the sound of the elapsed time, and writes it to a file or discards it.</summary>
internal sealed class FrameDrivenOutput(WaveFileWriter? fileWriter) : SoundOutput
{
    private readonly float[] _block = new float[SoundMixer.FramesPerBlock * 2];
    private SoundMixer _mixer = null!;
    private double _pendingFrameCount;

    public override void Dispose() => fileWriter?.Dispose();

    internal override void Start(SoundMixer mixer) => _mixer = mixer;

    internal override void Step(float seconds)
    {
        // Tests may skip hours, so don't mix silence.
        if (fileWriter == null && _mixer.IsIdle)
            return;

        _pendingFrameCount += seconds * (double)SoundMixer.SampleRate;
        for (; _pendingFrameCount >= SoundMixer.FramesPerBlock; _pendingFrameCount -= SoundMixer.FramesPerBlock)
        {
            _mixer.Mix(_block);
            fileWriter?.Write(_block);
        }
    }
}
