/*
 * Blends pseudo-random values at the corners of a grid whose last cell leads back to the first,
 * which makes opposite edges match. The fractal and ridged variants add up Sample on ever finer
 * grids. The seed is the only state, so equal arguments give equal results.
 */
namespace Artwork;

/// <summary>Tileable value noise over a square. Coordinates are from 0 to 1.</summary>
internal readonly struct TileableNoise(uint seed)
{
    /// <summary>Returns about -1 to 1.</summary>
    public float Sample(float u, float v, int cellsPerSide)
    {
        var (x, y) = (u * cellsPerSide, v * cellsPerSide);
        var (left, low) = (MathF.Floor(x), MathF.Floor(y));
        var (i, j) = ((int)left, (int)low);
        var (s, t) = (Interpolation.SmoothStep(0, 1, x - left), Interpolation.SmoothStep(0, 1, y - low));
        (i, j) = ((i % cellsPerSide + cellsPerSide) % cellsPerSide, (j % cellsPerSide + cellsPerSide) % cellsPerSide);
        // With 4 cells and u = 0.9, x is 3.6, so the sample lies between corners 3 and 0.
        var (right, high) = (i + 1 == cellsPerSide ? 0 : i + 1, j + 1 == cellsPerSide ? 0 : j + 1);
        return float.Lerp(
            float.Lerp(HashCorner(i, j, cellsPerSide), HashCorner(right, j, cellsPerSide), s),
            float.Lerp(HashCorner(i, high, cellsPerSide), HashCorner(right, high, cellsPerSide), s), t);
    }

    /// <summary>Fractal noise: the sum of several octaves.</summary>
    public float SampleFractal(float u, float v, int cellsPerSide, int octaves)
    {
        var (sum, size, total) = (0f, 1f, 0f);
        for (var octave = 0; octave < octaves; octave++)
        {
            // Doubling keeps the number of cells whole, so each octave tiles as well.
            sum += Sample(u, v, cellsPerSide << octave) * size;
            total += size;
            size *= 0.5f;
        }

        // Dividing by the summed weights, 1.75 for three octaves, keeps the range of Sample. There
        // must be at least one octave.
        return sum / total;
    }

    /// <summary>Ridged fractal noise, with sharp crests. Returns 0 to 1.</summary>
    public float SampleRidged(float u, float v, int cellsPerSide, int octaves)
    {
        var (sum, size, total, weight) = (0f, 1f, 0f, 1f);
        for (var octave = 0; octave < octaves; octave++)
        {
            var crest = 1 - MathF.Abs(Sample(u, v, cellsPerSide << octave));
            crest *= crest * weight;
            // Crests pass on full weight and valleys little, so fine detail gathers on the ridges:
            // 0.81 gives 1, but 0.25 gives 0.4.
            weight = Math.Clamp(crest * 1.6f, 0, 1);
            sum += crest * size;
            total += size;
            size *= 0.6f;
        }

        return sum / total;
    }

    private float HashCorner(int x, int y, int cellsPerSide)
    {
        // The number of cells is part of the hash, so octaves differ even at corners they share.
        var hash = seed * 0x9E3779B1 + (uint)x * 0x85EBCA77 + (uint)y * 0xC2B2AE3D + (uint)cellsPerSide;
        hash = (hash ^ hash >> 15) * 0x2C1B3C6D;
        hash = (hash ^ hash >> 12) * 0x297A2D39;
        // Keeps 24 bits, which a float holds exactly, and maps them to -1 up to just below 1.
        return ((hash ^ hash >> 15) & 0xFFFFFF) / (float)0x800000 - 1;
    }
}
