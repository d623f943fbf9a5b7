/*
 * Spreads songs over the sound's duration and mixes them into the buffer. Play picks time, volume
 * and position for each song, and Sing invents a few syllables and repeats them as calls. All
 * choices come from the one random source, in order.
 */
namespace Artwork.Sounds;

/// <summary>A few birds, each with its own short song.</summary>
internal sealed class Birds : Sound
{
    public int Songs { get; init; } = 9;

    protected override void Play(AudioBuffer buffer, Random random)
    {
        for (var i = 0; i < Songs; i++)
        {
            // Distributed over the whole duration, but irregularly.
            var time = (i + random.NextDouble() * 0.8) * Seconds / Songs;
            Sing(buffer, random, time, 0.35f + random.NextSingle() * 0.65f, random.NextSingle() * 1.6f - 0.8f);
        }
    }

    private static void Sing(AudioBuffer buffer, Random random, double time, float volume, float pan)
    {
        var high = 2600 + random.NextDouble() * 2200;
        var calls = random.Next(2, 6);
        // The array fixes the syllables; a lazy query would invent new ones for each call.
        var syllables = Enumerable.Range(0, random.Next(1, 4))
            .Select(_ => (Length: 0.05 + random.NextDouble() * 0.12, From: 0.85 + random.NextDouble() * 0.3, Bend: (random.NextDouble() - 0.5) * 0.5))
            .ToArray();
        for (var call = 0; call < calls; call++)
        {
            foreach (var (length, from, bend) in syllables)
            {
                var phase = 0.0;
                buffer.Add(time, length, volume, pan, seconds =>
                {
                    var progress = seconds / length;
                    // The pitch glides and trembles, so the phase is summed up sample by sample.
                    // This relies on the buffer asking for samples in order.
                    phase += high * (from + bend * progress + 0.04 * Math.Sin(seconds * Math.Tau * 38)) / AudioBuffer.SampleRate;
                    // Zero at both ends, so syllables start and stop without clicks.
                    var swell = Math.Sin(Math.PI * progress);
                    return (Math.Sin(phase * Math.Tau) + 0.08 * Math.Sin(phase * 2 * Math.Tau)) * swell * swell;
                });
                time += length + 0.03;
            }

            time += 0.08 + random.NextDouble() * 0.12;
        }
    }
}
