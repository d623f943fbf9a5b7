namespace Artwork.Sounds;

/// <summary>A plucked silk string: a burst of noise that runs round and grows softer.</summary>
internal static class Zither
{
    private const double Ring = 5;

    public static void Play(Wave wave, double time, double frequency, float strength, float pan, Random random)
    {
        // The ring itself takes one and a half samples.
        var length = Wave.Rate / frequency - 1.5;
        var line = new float[(int)length + 2];
        for (var i = 0; i < line.Length; i++)
            line[i] = random.NextSingle() * 2 - 1;

        // A harder stroke is brighter.
        for (var round = 0; round < 3; round++)
            Soften(line, 0.2f + strength * 0.35f);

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

    /// <summary>Lets high tones of a ring of samples fade, and takes out what is no tone at all.</summary>
    private static void Soften(float[] line, float keep)
    {
        var (soft, middle) = (line[^1], line.Average());
        for (var i = 0; i < line.Length; i++)
        {
            soft += (line[i] - middle - soft) * keep;
            line[i] = soft;
        }
    }
}
