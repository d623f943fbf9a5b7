namespace Platform;

/// <summary>Decodes a clip for a single voice. It is opened on the main thread, and then read on the mixing thread.</summary>
internal abstract class SoundDecoder : IDisposable
{
    /// <summary>Sound frames per second.</summary>
    public abstract int SampleRate { get; }

    public abstract int Channels { get; }

    /// <exception cref="InvalidDataException">The file is not a supported sound.</exception>
    public static SoundDecoder Open(AudioClip clip)
    {
        Span<byte> signature = stackalloc byte[4];
        clip.Content.Read(0, signature);
        return signature.SequenceEqual("OggS"u8)
            ? new VorbisDecoder(clip.ReadBytes())
            : new WaveDecoder(clip.Content.Read, clip.Content.Length);
    }

    /// <summary>Reads frames with at most two channels. Returns the number of frames, or 0 at the end.</summary>
    public abstract int Read(Span<float> samples);

    public abstract void Rewind();

    public virtual void Dispose()
    {
    }
}
