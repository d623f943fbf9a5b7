namespace Platform;

/// <summary>In each frame, mixes as much sound as time has passed, and writes it to a file or discards it.</summary>
internal sealed class FrameDrivenOutput(WaveFileWriter? file) : SoundOutput
{
    private readonly float[] _block = new float[SoundMixer.FramesPerBlock * 2];
    private SoundMixer _mixer = null!;
    private double _dueFrames;

    public override void Dispose() => file?.Dispose();

    internal override void Start(SoundMixer mixer) => _mixer = mixer;

    internal override void Step(float seconds)
    {
        // Tests may skip hours, so don't mix silence.
        if (file == null && _mixer.IsIdle)
            return;

        for (_dueFrames += seconds * (double)SoundMixer.SampleRate; _dueFrames >= SoundMixer.FramesPerBlock; _dueFrames -= SoundMixer.FramesPerBlock)
        {
            _mixer.Mix(_block);
            file?.Write(_block);
        }
    }
}
