using Artwork.Sounds;

namespace Artwork;

/// <summary>
/// A sound that is synthesized by code. A file such as { "sound": "Click", "seconds": 0.2 } names the class and sets its properties.
/// </summary>
internal abstract class Sound
{
    public const string Extension = ".sound";

    /// <summary>The duration in seconds. In a loop, a note that lasts longer continues at the start.</summary>
    public double Seconds { get; init; } = 1;

    public bool Loops { get; init; }

    /// <summary>Each seed gives a different variation of the sound.</summary>
    public int Seed { get; init; } = 1;

    /// <summary>The level of the loudest passage, in decibels relative to full scale.</summary>
    public double Loudness { get; init; } = -20;

    /// <summary>The amount of reverb, from 0 to 1.</summary>
    public float Reverb { get; init; }

    /// <summary>Seconds in which the end fades out, for notes that last longer than the sound. Loops ignore it.</summary>
    public double FadeOut { get; init; } = 0.005;

    public static Sound Read(string path) => ArtFile.Read<Sound>(path, "sound");

    /// <summary>Renders the sound as a WAV file.</summary>
    public byte[] ToWav()
    {
        var wave = new AudioBuffer(Seconds, Loops);
        Play(wave, new Random(Seed));
        if (Reverb > 0)
            ReverbFilter.AddTo(wave, Reverb);
        wave.Normalize(Loudness, FadeOut);
        return wave.ToWav();
    }

    protected abstract void Play(AudioBuffer buffer, Random random);
}
