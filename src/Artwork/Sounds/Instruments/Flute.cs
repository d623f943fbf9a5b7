namespace Artwork.Sounds;

/// <summary>A bamboo flute with some breath noise.</summary>
internal static class Flute
{
    public static void Play(AudioBuffer buffer, double time, double length, double frequency, float strength, float pan, Random random)
    {
        var breath = new BandPassFilter();
        var phase = 0.0;
        buffer.Add(time, length + 0.5, strength, pan, seconds =>
        {
            // The pitch starts slightly too low, and vibrato sets in once it is stable.
            var vibrato = Math.Sin(seconds * Math.Tau * 4.8) * Math.Clamp(seconds - 0.5, 0, 1);
            phase += frequency * (1 - 0.012 * Math.Exp(-seconds * 14) + 0.004 * vibrato) / AudioBuffer.SampleRate;
            var angle = phase * Math.Tau;
            var tone = Math.Sin(angle) + 0.22 * Math.Sin(2 * angle) + 0.1 * Math.Sin(3 * angle) + 0.03 * Math.Sin(4 * angle);
            var air = breath.Apply(random.NextSingle() * 2 - 1, (float)frequency * 2, 0.5f) * (0.05 + 0.2 * Math.Exp(-seconds * 12));
            var swell = Math.Min(seconds / 0.14, 1) * Math.Clamp((length + 0.5 - seconds) / 0.5, 0, 1);
            return (tone * (0.85 + 0.15 * vibrato) + air) * swell * swell;
        });
    }
}
