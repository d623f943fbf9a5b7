namespace Artwork.Sounds;

/// <summary>Swords that clash a few times. In each clash both blades ring, and one slides along the other.</summary>
internal sealed class Blades : Sound
{
    protected override void Play(AudioBuffer buffer, Random random)
    {
        var time = random.NextDouble() * 0.1;
        for (var i = random.Next(2, 5); i > 0; i--)
        {
            var (strength, pan) = (0.5f + random.NextSingle() * 0.5f, random.NextSingle() - 0.5f);
            Ring(buffer, random, time, strength, pan);
            Ring(buffer, random, time + 0.004, strength, pan);
            Slide(buffer, random, time, strength * 0.7f, pan);
            time += 0.08 + random.NextDouble() * 0.22;
        }
    }

    private static void Ring(AudioBuffer buffer, Random random, double time, float strength, float pan)
    {
        // The overtones of a steel bar are proportional to the squares of odd numbers. The hand damps the lower ones.
        var pitch = 11 + random.NextDouble() * 5;
        for (var odd = 11; odd <= 31; odd += 2)
        {
            var frequency = pitch * odd * odd;
            var volume = strength * (0.2f + random.NextSingle()) * MathF.Exp((float)-frequency / 6500);
            var decay = 7 + random.NextDouble() * 8 + frequency / 1000;
            buffer.Add(time, 0.7, volume, pan, seconds => Math.Sin(seconds * frequency * Math.Tau) * Math.Exp(-seconds * decay));
        }
    }

    private static void Slide(AudioBuffer buffer, Random random, double time, float strength, float pan)
    {
        var (edge, length) = (new BandPassFilter(), 0.06 + random.NextDouble() * 0.1);
        buffer.Add(time, length, strength, pan, seconds =>
        {
            var remaining = 1 - (float)(seconds / length);
            return edge.Apply(random.NextSingle() * 2 - 1, 5000 - 2200 * remaining, 0.4f) * remaining * remaining;
        });
    }
}
