namespace Artwork.Sounds;

/// <summary>The sound of turning a page: it is lifted, sweeps over and falls.</summary>
internal sealed class Paper : Sound
{
    protected override void Play(AudioBuffer buffer, Random random)
    {
        var (first, second, crackle) = (new BandPassFilter(), new BandPassFilter(), 0f);
        buffer.Add(0, Seconds, 1, 0, seconds =>
        {
            var progress = seconds / Seconds;

            // Stiff paper bends in small jerks.
            crackle += (MathF.Pow(random.NextSingle(), 6) * 4 - crackle) * 0.02f;
            var sweep = Math.Pow(Math.Sin(Math.PI * Math.Min(progress / 0.75, 1)), 1.5);
            var fall = progress > 0.7 ? Math.Exp(-(progress - 0.7) * 30) * 1.2 : 0;
            var pitch = 1300 + 2400 * (float)progress;
            return second.Apply(first.Apply(random.NextSingle() * 2 - 1, pitch, 1.3f), pitch, 1.3f) * (sweep * (0.35 + crackle) + fall);
        });
    }
}
