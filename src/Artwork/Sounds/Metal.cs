namespace Artwork.Sounds;

/// <summary>Metal objects that are struck, such as coins or an anvil.</summary>
internal sealed class Metal : Sound
{
    private static readonly double[] s_overtoneRatios = [1, 2.76, 4.07, 5.4, 8.93];

    /// <summary>The frequency of the lowest tone in hertz.</summary>
    public double Pitch { get; init; } = 2500;

    public int Strokes { get; init; } = 1;

    /// <summary>The average time between two strokes in seconds.</summary>
    public double Pause { get; init; } = 0.06;

    /// <summary>Seconds until a stroke has almost faded.</summary>
    public double Ring { get; init; } = 0.25;

    /// <summary>The variation in pitch between the strokes, as a fraction of <see cref="Pitch"/>.</summary>
    public double PitchSpread { get; init; }

    /// <summary>The volume of the impact itself.</summary>
    public double Thud { get; init; }

    protected override void Play(AudioBuffer buffer, Random random)
    {
        var time = 0.0;
        for (var i = 0; i < Strokes; i++)
        {
            Strike(buffer, random, time, (float)Math.Pow(0.85, i));
            time += Pause * (0.6 + random.NextDouble() * 0.8);
        }
    }

    private void Strike(AudioBuffer buffer, Random random, double time, float strength)
    {
        var pitch = Pitch * (1 + (random.NextDouble() - 0.5) * PitchSpread);
        var overtones = s_overtoneRatios
            .Select(tone => (Tone: tone * pitch * (1 + (random.NextDouble() - 0.5) * 0.02), Strength: 0.4 + random.NextDouble()))
            .Where(static overtone => overtone.Tone < AudioBuffer.SampleRate * 0.45).ToArray();
        var blow = new BandPassFilter();
        buffer.Add(time, Ring * 3, strength, random.NextSingle() * 0.4f - 0.2f, seconds =>
        {
            var value = Thud * blow.Apply(random.NextSingle() * 2 - 1, 700, 1) * Math.Exp(-seconds * 90);
            for (var i = 0; i < overtones.Length; i++)
                value += Math.Sin(seconds * overtones[i].Tone * Math.Tau) * overtones[i].Strength / (i + 1) * Math.Exp(-seconds * (i + 2) * 2.3 / Ring);
            return value;
        });
    }
}
