namespace Artwork;

/// <summary>Tileable value noise over a square. Coordinates are from 0 to 1.</summary>
internal readonly struct TileableNoise(uint seed)
{
    /// <summary>Returns about -1 to 1.</summary>
    /// <param name="waves">The number of noise cells across the square.</param>
    public float At(float u, float v, int waves)
    {
        var (x, y) = (u * waves, v * waves);
        var (left, low) = (MathF.Floor(x), MathF.Floor(y));
        var (i, j) = ((int)left, (int)low);
        var (s, t) = (Interpolation.SmoothStep(0, 1, x - left), Interpolation.SmoothStep(0, 1, y - low));
        (i, j) = ((i % waves + waves) % waves, (j % waves + waves) % waves);
        var (right, high) = (i + 1 == waves ? 0 : i + 1, j + 1 == waves ? 0 : j + 1);
        return float.Lerp(
            float.Lerp(HashCorner(i, j, waves), HashCorner(right, j, waves), s),
            float.Lerp(HashCorner(i, high, waves), HashCorner(right, high, waves), s), t);
    }

    /// <summary>Fractal noise: the sum of several octaves.</summary>
    public float Fractal(float u, float v, int waves, int octaves)
    {
        var (sum, size, total) = (0f, 1f, 0f);
        for (var octave = 0; octave < octaves; octave++)
        {
            sum += At(u, v, waves << octave) * size;
            total += size;
            size *= 0.5f;
        }

        return sum / total;
    }

    /// <summary>Ridged fractal noise, with sharp crests. Returns 0 to 1.</summary>
    public float Ridged(float u, float v, int waves, int octaves)
    {
        var (sum, size, total, weight) = (0f, 1f, 0f, 1f);
        for (var octave = 0; octave < octaves; octave++)
        {
            var crest = 1 - MathF.Abs(At(u, v, waves << octave));
            crest *= crest * weight;
            weight = Math.Clamp(crest * 1.6f, 0, 1);
            sum += crest * size;
            total += size;
            size *= 0.6f;
        }

        return sum / total;
    }

    private float HashCorner(int x, int y, int waves)
    {
        var hash = seed * 0x9E3779B1 + (uint)x * 0x85EBCA77 + (uint)y * 0xC2B2AE3D + (uint)waves;
        hash = (hash ^ hash >> 15) * 0x2C1B3C6D;
        hash = (hash ^ hash >> 12) * 0x297A2D39;
        return ((hash ^ hash >> 15) & 0xFFFFFF) / (float)0x800000 - 1;
    }
}
