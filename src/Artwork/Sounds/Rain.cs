namespace Artwork.Sounds;

/// <summary>Steady rain, with single drops nearby.</summary>
internal sealed class Rain : Sound
{
    public int DropsPerSecond { get; init; } = 60;

    protected override void Play(AudioBuffer buffer, Random random)
    {
        foreach (var channel in new[] { buffer.Left, buffer.Right })
        {
            var (high, low, air) = (new BandPassFilter(), new BandPassFilter(), 0f);
            buffer.AddNoise(random, (_, noise) =>
            {
                // Leaves and soil absorb high frequencies.
                air += (high.Apply(noise, 2800, 1.1f) - air) * 0.4f;
                return air * 0.12f + low.Apply(noise, 700, 1.2f) * 0.05f;
            }, channel);
        }

        for (var i = 0; i < Seconds * DropsPerSecond; i++)
        {
            var pitch = 1100 + Math.Pow(random.NextDouble(), 2) * 3500;
            var volume = 0.02f + MathF.Pow(random.NextSingle(), 5) * 0.22f;
            buffer.Add(random.NextDouble() * Seconds, 0.03, volume, random.NextSingle() * 1.8f - 0.9f, seconds =>
                Math.Sin(seconds * pitch * (1 + seconds * 8) * Math.Tau) * Math.Exp(-seconds * 190) * Math.Min(seconds * 2000, 1));
        }
    }
}
