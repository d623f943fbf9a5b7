namespace Platform;

/// <summary>Decodes the sound of one playing clip. Once a voice plays it, only the mixing thread uses it.</summary>
internal abstract class SoundDecoder : IDisposable
{
    /// <summary>Frames per second.</summary>
    public abstract int SampleRate { get; }

    public abstract int Channels { get; }

    /// <exception cref="InvalidDataException">The file is not a supported sound.</exception>
    public static SoundDecoder Open(AudioClip clip)
    {
        Span<byte> signature = stackalloc byte[4];
        clip.Content.Read(0, signature);
        return signature.SequenceEqual("OggS"u8) ? new VorbisDecoder(clip.ReadBytes()) : new WaveDecoder(clip.Content.Read, clip.Content.Length);
    }

    /// <summary>Reads frames of the first one or two channels. Returns the number of frames, or 0 at the end.</summary>
    public abstract int Read(Span<float> samples);

    public abstract void Rewind();

    public virtual void Dispose()
    {
    }
}
