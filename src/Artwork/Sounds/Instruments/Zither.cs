namespace Artwork.Sounds;

/// <summary>A plucked silk string: a burst of noise that runs round and grows softer.</summary>
internal static class Zither
{
    private const double Ring = 5;

    public static void Play(Wave wave, double time, double frequency, float strength, float pan, Random random)
    {
        var length = Wave.Rate / frequency - 0.5;
        var line = new float[(int)length + 2];
        var soft = 0f;
        for (var i = 0; i < line.Length; i++)
        {
            // A harder stroke is brighter.
            soft += (random.NextSingle() * 2 - 1 - soft) * (0.15f + strength * 0.3f);
            line[i] = soft;
        }

        // Plucked near its end, the string lacks some overtones.
        var plucked = line.Length / 7;
        for (var i = line.Length - 1; i >= plucked; i--)
            line[i] -= line[i - plucked] * 0.8f;

        var part = (float)(length - (int)length);
        var keep = (float)Math.Pow(0.001, 1 / (frequency * Ring));
        var (place, last) = (0, 0f);
        wave.Add(time, Ring, strength, pan, seconds =>
        {
            var next = (place + 1) % line.Length;
            var value = line[place] * part + line[next] * (1 - part);
            line[place] = (value + last) * 0.5f * keep;
            last = value;
            place = next;
            
            // A finger is softer than a hammer.
            return value * Math.Min(Math.Min(seconds * 300, (Ring - seconds) * 2), 1);
        });
    }
}
