namespace Platform;

/// <summary>The decoded sound of one playing clip. Once a voice has it, it belongs to the mixing thread.</summary>
internal abstract class Samples : IDisposable
{
    /// <summary>Frames a second.</summary>
    public abstract int Rate { get; }

    public abstract int Channels { get; }

    /// <exception cref="InvalidDataException">The file is no sound.</exception>
    public static Samples Open(AudioClip clip)
    {
        Span<byte> mark = stackalloc byte[4];
        clip.File.Read(0, mark);
        return mark.SequenceEqual("OggS"u8) ? new VorbisSamples(clip.ReadBytes()) : new WaveSamples(clip.File.Read, clip.File.Length);
    }

    /// <summary>Reads frames of the first one or two channels; returns how many, 0 at the end.</summary>
    public abstract int Read(Span<float> samples);

    /// <summary>Goes back to the first frame.</summary>
    public abstract void Rewind();

    public virtual void Dispose()
    {
    }
}
