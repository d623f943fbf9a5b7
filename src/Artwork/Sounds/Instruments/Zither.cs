namespace Artwork.Sounds;

/// <summary>A plucked silk string, made by Karplus-Strong synthesis: a burst of noise that fades in a feedback loop.</summary>
internal static class Zither
{
    /// <summary>The time in seconds until a note has faded by 60 decibels.</summary>
    private const double DecayTime = 5;

    public static void Play(AudioBuffer buffer, double time, double frequency, float strength, float pan, Random random)
    {
        // The filter in the loop adds a delay of one and a half samples.
        var length = AudioBuffer.SampleRate / frequency - 1.5;
        var line = new float[(int)length + 2];
        for (var i = 0; i < line.Length; i++)
            line[i] = random.NextSingle() * 2 - 1;

        // Harder strokes are brighter.
        for (var round = 0; round < 3; round++)
            ApplyLowPass(line, 0.2f + strength * 0.35f);

        // A string that is plucked near its end lacks some overtones.
        var plucked = line.Length / 7;
        for (var i = line.Length - 1; i >= plucked; i--)
            line[i] -= line[i - plucked] * 0.8f;

        var fraction = (float)(length - (int)length);
        var decay = (float)Math.Pow(0.001, 1 / (frequency * DecayTime));
        var (index, last) = (0, 0f);
        buffer.Add(time, DecayTime, strength, pan, seconds =>
        {
            var next = (index + 1) % line.Length;
            var value = line[index] * fraction + line[next] * (1 - fraction);
            line[index] = (value + last) * 0.5f * decay;
            last = value;
            index = next;

            // Fade in briefly, as a finger sounds softer than a hammer.
            return value * Math.Min(Math.Min(seconds * 300, (DecayTime - seconds) * 2), 1);
        });
    }

    /// <summary>Applies a low-pass filter to a loop of samples, and removes its DC offset.</summary>
    private static void ApplyLowPass(float[] samples, float brightness)
    {
        var (soft, mean) = (samples[^1], samples.Average());
        for (var i = 0; i < samples.Length; i++)
        {
            soft += (samples[i] - mean - soft) * brightness;
            samples[i] = soft;
        }
    }
}
