using Artwork.Sounds;

namespace Artwork;

/// <summary>
/// A sound that code makes. A file such as { "sound": "Click", "seconds": 0.2 } names the class, which is free to add settings.
/// </summary>
internal abstract class Sound
{
    public const string Extension = ".sound";

    /// <summary>Of one round; what rings longer in a loop goes on at its beginning.</summary>
    public double Seconds { get; init; } = 1;

    public bool Loops { get; init; }

    /// <summary>Another one gives a brother of the sound.</summary>
    public int Seed { get; init; } = 1;

    /// <summary>How loud its loudest moment is, in decibels below full scale.</summary>
    public double Loudness { get; init; } = -20;

    /// <summary>How much of the room is heard, from 0 to 1.</summary>
    public float Room { get; init; }

    public static Sound Read(string path) => ArtFile.Read<Sound>(path, "sound");

    /// <summary>The sound as a WAV file.</summary>
    public byte[] ToWave()
    {
        var wave = new Wave(Seconds, Loops);
        Play(wave, new Random(Seed));
        if (Room > 0)
            Echo.AddTo(wave, Room);
        wave.Finish(Loudness);
        return wave.ToFile();
    }

    protected abstract void Play(Wave wave, Random random);
}
