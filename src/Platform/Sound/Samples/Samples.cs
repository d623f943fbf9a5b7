namespace Platform;

/// <summary>The decoded sound of one playing clip. Once a voice has it, it belongs to the mixing thread.</summary>
internal abstract class Samples : IDisposable
{
    /// <summary>Frames a second.</summary>
    public abstract int Rate { get; }

    public abstract int Channels { get; }

    /// <exception cref="InvalidDataException">The bytes are no sound.</exception>
    public static Samples Open(byte[] bytes) =>
        bytes.AsSpan().StartsWith("OggS"u8) ? new VorbisSamples(bytes) : new WaveSamples(bytes);

    /// <summary>Reads frames of the first one or two channels; returns how many, 0 at the end.</summary>
    public abstract int Read(Span<float> samples);

    /// <summary>Goes back to the first frame.</summary>
    public abstract void Rewind();

    public virtual void Dispose()
    {
    }
}
