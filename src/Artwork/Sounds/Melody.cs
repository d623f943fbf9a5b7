using System.Globalization;

namespace Artwork.Sounds;

/// <summary>Plays notes such as "0 D4, 1.5 A4 0.6": the time in seconds, the tone, and optionally how hard it is played.</summary>
internal sealed class Melody : Sound
{
    private const string NoteNames = "C D EF G A B";

    public Instrument Instrument { get; init; }

    public string Notes { get; init; } = "";

    /// <summary>The duration of a note in seconds. Plucked strings ignore it.</summary>
    public double Hold { get; init; } = 2;

    protected override void Play(AudioBuffer buffer, Random random)
    {
        foreach (var note in Notes.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
        {
            if (note.Split(' ') is not [_, [var tone, >= '0' and <= '9'], ..] parts || !NoteNames.Contains(tone))
                throw new FormatException($"notes: \"{note}\" is not a time and a tone, such as \"1.5 A4\"");

            var time = double.Parse(parts[0], CultureInfo.InvariantCulture);
            var frequency = GetFrequency(parts[1]);
            var strength = parts.Length > 2 ? float.Parse(parts[2], CultureInfo.InvariantCulture) : 0.7f;

            // Small variations make it sound like a human player.
            strength *= 0.9f + random.NextSingle() * 0.2f;
            time += random.NextDouble() * 0.02;
            switch (Instrument)
            {
                case Instrument.Zither:
                    Zither.Play(buffer, time, frequency, strength, (float)Math.Clamp((frequency - 400) / 800, -0.5, 0.5), random);
                    break;
                case Instrument.Flute:
                    Flute.Play(buffer, time, Hold, frequency, strength, 0.15f, random);
                    break;
                case Instrument.Choir:
                    Choir.Play(buffer, time, Hold, frequency, strength, random);
                    break;
            }
        }
    }

    /// <summary>The frequency of a tone such as "A4", which has 440 hertz.</summary>
    private static double GetFrequency(string note) =>
        440 * Math.Pow(2, (NoteNames.IndexOf(note[0]) - NoteNames.IndexOf('A')) / 12.0 + note[1] - '4');
}
