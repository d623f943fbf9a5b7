namespace Artwork.Sounds;

/// <summary>Wind that rises and falls.</summary>
internal sealed class Wind : Sound
{
    /// <summary>The average frequency in hertz.</summary>
    public float Pitch { get; init; } = 320;

    /// <summary>The bandwidth, from near 0 to 1.4. Narrow bands whistle.</summary>
    public float Width { get; init; } = 0.9f;

    protected override void Play(AudioBuffer buffer, Random random)
    {
        foreach (var channel in new[] { buffer.Left, buffer.Right })
        {
            var (first, second) = (new BandPassFilter(), new BandPassFilter());
            var shift = random.NextDouble();
            buffer.AddNoise(random, (time, noise) =>
            {
                // Whole periods make the loop seamless.
                var gust = 0.5 + 0.25 * Math.Sin((time * 2 + shift) * Math.Tau) + 0.15 * Math.Sin((time * 5 + shift * 3) * Math.Tau)
                    + 0.1 * Math.Sin((time * 11 + shift * 7) * Math.Tau);
                var pitch = Pitch * (0.6f + 0.8f * (float)gust);
                return second.Apply(first.Apply(noise, pitch, Width), pitch, Width) * (0.25f + (float)(gust * gust));
            }, channel);
        }
    }
}
