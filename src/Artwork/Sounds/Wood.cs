namespace Artwork.Sounds;

/// <summary>A tap on a small piece of wood.</summary>
internal sealed class Wood : Sound
{
    /// <summary>The frequency in hertz.</summary>
    public double Pitch { get; init; } = 900;

    protected override void Play(AudioBuffer buffer, Random random)
    {
        var tap = new BandPassFilter();
        buffer.Add(0, Seconds, 1, 0, seconds =>
            Math.Sin(seconds * Pitch * Math.Tau) * Math.Exp(-seconds * 70)
            + 0.45 * Math.Sin(seconds * Pitch * 2.42 * Math.Tau) * Math.Exp(-seconds * 120)
            + 0.5 * tap.Apply(random.NextSingle() * 2 - 1, 2600, 0.9f) * Math.Exp(-seconds * 350));
    }
}
