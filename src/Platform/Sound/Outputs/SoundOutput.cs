namespace Platform;

/// <summary>A destination for the mixed sound.</summary>
public abstract partial class SoundOutput : IDisposable
{
    /// <summary>Creates an output without sound. Voices continue and end as usual.</summary>
    public static SoundOutput CreateSilent() => new FrameDrivenOutput(null);

    /// <summary>Creates an output that writes a WAV file, in step with the frames.</summary>
    /// <param name="file">Closed with the output, after its header was completed. A pipe works, too.</param>
    public static SoundOutput CreateFile(Stream file) => new FrameDrivenOutput(new WaveFileWriter(file));

    public abstract void Dispose();

    internal abstract void Start(SoundMixer mixer);

    /// <param name="seconds">Real time since the last frame.</param>
    internal abstract void Step(float seconds);
}
