namespace Artwork.Sounds;

/// <summary>Soft, distant voices that are slightly out of tune with each other.</summary>
internal static class Choir
{
    private const int OvertoneCount = 7;

    public static void Play(AudioBuffer buffer, double time, double length, double frequency, float strength, Random random)
    {
        foreach (var pan in new[] { -0.7f, 0, 0.7f })
        {
            var tuned = frequency * (1 + (random.NextDouble() - 0.5) * 0.005);
            var start = random.NextDouble();
            var rate = 0.1 + random.NextDouble() * 0.1;
            buffer.Add(time, length, strength * 0.4f, pan, seconds =>
            {
                var angle = (seconds * tuned + start) * Math.Tau;
                var tone = 0.0;
                for (var n = 1; n <= OvertoneCount; n++)
                    tone += Math.Sin(angle * n) / (n * n);

                var swell = Math.Sin(Math.PI * seconds / length);
                return tone * swell * swell * (0.85 + 0.15 * Math.Sin((seconds * rate + start) * Math.Tau));
            });
        }
    }
}
