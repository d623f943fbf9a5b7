namespace Artwork;

/// <summary>Value noise: smooth random values that only depend on the seed.</summary>
internal readonly struct Noise(uint seed)
{
    /// <summary>Returns about -1 to 1. The values change over a distance of about 1.</summary>
    public float Sample(float x, float y = 0)
    {
        var (left, low) = (MathF.Floor(x), MathF.Floor(y));
        var (i, j) = ((int)left, (int)low);
        var (u, v) = (Ease(x - left), Ease(y - low));
        return float.Lerp(
            float.Lerp(HashCorner(i, j), HashCorner(i + 1, j), u),
            float.Lerp(HashCorner(i, j + 1), HashCorner(i + 1, j + 1), u), v);
    }

    /// <summary>Fractal noise, for clouds and rough ground: the sum of several octaves.</summary>
    public float SampleFractal(float x, float y, int octaves)
    {
        var (sum, size, total) = (0f, 1f, 0f);
        for (var octave = 0; octave < octaves; octave++)
        {
            sum += Sample(x + octave * 17.3f, y - octave * 9.1f) * size;
            total += size;
            (x, y, size) = (x * 2.03f, y * 2.03f, size * 0.5f);
        }

        return sum / total;
    }

    /// <summary>Ridged fractal noise, with sharp crests. Returns 0 to 1.</summary>
    public float SampleRidged(float x, float y, int octaves)
    {
        var (sum, size, total, weight) = (0f, 1f, 0f, 1f);
        for (var octave = 0; octave < octaves; octave++)
        {
            var crest = 1 - MathF.Abs(Sample(x + octave * 31.7f, y + octave * 5.9f));
            crest *= crest * weight;
            weight = Math.Clamp(crest * 1.6f, 0, 1);
            sum += crest * size;
            total += size;
            (x, y, size) = (x * 2.07f, y * 2.07f, size * 0.5f);
        }

        return sum / total;
    }

    private static float Ease(float t) => t * t * t * (t * (t * 6 - 15) + 10);

    private float HashCorner(int x, int y)
    {
        var hash = seed + (uint)x * 0x9E3779B1 + (uint)y * 0x85EBCA77;
        hash = (hash ^ hash >> 15) * 0x2C1B3C6D;
        hash = (hash ^ hash >> 12) * 0x297A2D39;
        return ((hash ^ hash >> 15) & 0xFFFFFF) / (float)0x800000 - 1;
    }
}
