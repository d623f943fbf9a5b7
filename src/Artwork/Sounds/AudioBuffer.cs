namespace Artwork.Sounds;

/// <summary>A stereo audio buffer. Times are in seconds.</summary>
internal sealed class AudioBuffer(double seconds, bool isLoop)
{
    public const int SampleRate = 32000;

    /// <summary>The number of samples over which the loudness is measured.</summary>
    private const int LoudnessWindow = SampleRate * 2 / 5;

    private const float MaxPeak = 0.85f;

    public int Length { get; } = (int)(seconds * SampleRate);

    public bool IsLoop => isLoop;

    public float[] Left { get; } = new float[(int)(seconds * SampleRate)];

    public float[] Right { get; } = new float[(int)(seconds * SampleRate)];

    /// <summary>Mixes in a sound that starts at a time. In a loop, its end continues at the start of the buffer.</summary>
    /// <param name="pan">From -1 (left) to 1 (right).</param>
    public void Add(double time, double length, float volume, float pan, Func<double, double> getSample)
    {
        var (left, right) = (volume * MathF.Sqrt((1 - pan) / 2), volume * MathF.Sqrt((1 + pan) / 2));
        var first = (int)(time * SampleRate);
        var count = (int)(length * SampleRate);
        for (var i = 0; i < count; i++)
        {
            var frame = first + i;
            if (frame >= Length && !isLoop)
                return;

            var value = (float)getSample(i / (double)SampleRate);
            Left[frame % Length] += value * left;
            Right[frame % Length] += value * right;
        }
    }

    /// <summary>Adds noise to a channel, after passing each sample through a function.</summary>
    /// <remarks>
    /// For a loop the filter runs over the noise twice, and only the second pass is kept, so the end leads into the start.
    /// </remarks>
    /// <param name="filter">Receives the time, from 0 to 1, and the noise.</param>
    public void AddNoise(Random random, Func<double, float, float> filter, float[] channel)
    {
        var noise = new float[Length];
        for (var i = 0; i < Length; i++)
            noise[i] = random.NextSingle() * 2 - 1;
        for (var i = isLoop ? -Length : 0; i < Length; i++)
        {
            var frame = (i + Length) % Length;
            var value = filter(frame / (double)Length, noise[frame]);
            if (i >= 0)
                channel[frame] += value;
        }
    }

    /// <summary>Sets the level of the loudest passage. Unless this is a loop, also fades in and out to avoid clicks.</summary>
    public void Normalize(double decibels, double fadeOut)
    {
        var (energy, loudest, peak) = (0.0, 0.0, 0f);
        for (var i = 0; i < Length; i++)
        {
            energy += GetEnergy(i) - (i >= LoudnessWindow ? GetEnergy(i - LoudnessWindow) : 0);
            loudest = Math.Max(loudest, energy / Math.Min(LoudnessWindow, Length));
            peak = Math.Max(peak, Math.Max(Math.Abs(Left[i]), Math.Abs(Right[i])));
        }

        var factor = Math.Min((float)(Math.Pow(10, decibels / 20) / Math.Sqrt(loudest)), MaxPeak / peak);
        for (var i = 0; i < Length; i++)
        {
            // The fade-in takes less than a millisecond, so strokes stay sharp.
            var edge = isLoop ? 1 : Math.Min(Math.Min((i + 1) / 16f, (Length - i) / (float)(fadeOut * SampleRate)), 1);
            Left[i] *= factor * edge;
            Right[i] *= factor * edge;
        }
    }

    public byte[] ToWav()
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        var bytes = Length * 4;
        writer.Write("RIFF"u8);
        writer.Write(bytes + 36);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)2);
        writer.Write(SampleRate);
        writer.Write(SampleRate * 4);
        writer.Write((short)4);
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(bytes);
        for (var i = 0; i < Length; i++)
        {
            writer.Write((short)(Left[i] * short.MaxValue));
            writer.Write((short)(Right[i] * short.MaxValue));
        }

        return stream.ToArray();
    }

    private double GetEnergy(int frame) => (Left[frame] * Left[frame] + Right[frame] * Right[frame]) / 2;
}
