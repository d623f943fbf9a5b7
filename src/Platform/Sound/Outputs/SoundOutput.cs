namespace Platform;

/// <summary>Where the mixed sound goes.</summary>
public abstract partial class SoundOutput : IDisposable
{
    /// <summary>Nothing is heard, but sounds go on and end as they would.</summary>
    public static SoundOutput CreateSilent() => new SteppedOutput(null);

    /// <summary>A WAV file that keeps step with the frames.</summary>
    /// <param name="file">Closed with the output; its head is written last. A pipe will do, too.</param>
    public static SoundOutput CreateFile(Stream file) => new SteppedOutput(new WaveWriter(file));

    public abstract void Dispose();

    internal abstract void Start(SoundMixer mixer);

    /// <param name="seconds">Real time since the last frame.</param>
    internal abstract void Step(float seconds);
}
