using System.Globalization;

namespace Artwork.Sounds;

/// <summary>A large drum for marching.</summary>
internal sealed class Drum : Sound
{
    /// <summary>The time of each beat in seconds, and its strength, such as "0 1, 0.5 0.6".</summary>
    public string Beats { get; init; } = "0 1";

    /// <summary>The frequency at the end of a beat, in hertz. Each beat starts higher.</summary>
    public double Pitch { get; init; } = 72;

    protected override void Play(AudioBuffer buffer, Random random)
    {
        foreach (var beat in Beats.Split(',', StringSplitOptions.TrimEntries))
        {
            if (beat.Split(' ') is not [var time, var strength])
                throw new FormatException($"beats: \"{beat}\" is not a time and a strength, such as \"0.5 0.6\"");
            Strike(buffer, random, double.Parse(time, CultureInfo.InvariantCulture), float.Parse(strength, CultureInfo.InvariantCulture));
        }
    }

    private void Strike(AudioBuffer buffer, Random random, double time, float strength)
    {
        var (skin, phase) = (new BandPassFilter(), 0.0);
        buffer.Add(time, 1.4, strength, 0, seconds =>
        {
            phase += Pitch * (1 + 0.9 * strength * Math.Exp(-seconds * 28)) / AudioBuffer.SampleRate;
            var angle = phase * Math.Tau;
            return Math.Sin(angle) * Math.Exp(-seconds * 5.5)
                + 0.45 * Math.Sin(angle * 1.59) * Math.Exp(-seconds * 11)
                + 0.25 * Math.Sin(angle * 2.14) * Math.Exp(-seconds * 16)
                + 0.6 * strength * skin.Apply(random.NextSingle() * 2 - 1, 900, 0.8f) * Math.Exp(-seconds * 45);
        });
    }
}
