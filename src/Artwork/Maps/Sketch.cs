namespace Artwork.Maps;

/// <summary>The sketch of a map plan, blurred and with added noise.</summary>
internal sealed class Sketch(MapPlan plan, int size)
{
    /// <summary>The width of the sea at the edge of the map, in squares.</summary>
    private const float SeaMargin = 45;

    private readonly Noise _warpNoise = new(plan.Seed + 1);
    private readonly Noise _coastNoise = new(plan.Seed + 2);
    private readonly Noise _upliftNoise = new(plan.Seed + 3);

    /// <summary>Positive on land, negative in seas and lakes.</summary>
    public float GetLandLevel(Vector2 position)
    {
        // The map is surrounded by sea.
        var edge = Math.Min(Math.Min(position.X, position.Y), size - Math.Max(position.X, position.Y));
        return 0.7f * Interpolate(Warp(position), static symbol => symbol switch { '~' => -1, 'o' => -0.6f, '^' or 'A' => 2, _ => 1 })
            + 1.1f * _coastNoise.SampleFractal(position.X / 130, position.Y / 130, 2)
            + 1.1f * _coastNoise.SampleFractal(position.X / 38 + 9, position.Y / 38, 6)
            - Math.Max(0, (SeaMargin - edge) / 12);
    }

    /// <summary>How much the ground rises in each round of the erosion.</summary>
    public float GetUplift(Vector2 position)
    {
        var rise = Interpolate(Warp(position), static symbol => symbol switch
        {
            '.' => 0.12f,
            ':' => 0.45f,
            '^' => 1.3f,
            'A' => 2,
            _ => 0.05f,
        });
        return rise * (0.4f + 1.8f * MathF.Pow(_upliftNoise.SampleRidged(position.X / 110, position.Y / 110, 5), 1.5f));
    }

    private Vector2 Warp(Vector2 position) => position + 60 * new Vector2(
        _warpNoise.SampleFractal(position.X / 90, position.Y / 90, 3),
        _warpNoise.SampleFractal(position.X / 90 + 50, position.Y / 90 + 50, 3));

    /// <summary>Interpolates between the values of the sketch's symbols, with a cubic B-spline.</summary>
    private float Interpolate(Vector2 position, Func<char, float> getValue)
    {
        var (rows, columns) = (plan.Sketch.Length, plan.Sketch[0].Length);
        var x = position.X / size * columns - 0.5f;
        var y = (1 - position.Y / size) * rows - 0.5f;
        var (left, top) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        Span<float> across = stackalloc float[4];
        Span<float> down = stackalloc float[4];
        CalculateSplineWeights(x - left, across);
        CalculateSplineWeights(y - top, down);
        var sum = 0f;
        for (var j = 0; j < 4; j++)
        {
            var row = plan.Sketch[Math.Clamp(top + j - 1, 0, rows - 1)];
            for (var i = 0; i < 4; i++)
                sum += across[i] * down[j] * getValue(row[Math.Clamp(left + i - 1, 0, columns - 1)]);
        }

        return sum;
    }

    /// <summary>The weights of a cubic B-spline between its second and third point.</summary>
    private static void CalculateSplineWeights(float t, Span<float> weights)
    {
        weights[0] = (1 - t) * (1 - t) * (1 - t) / 6;
        weights[1] = (3 * t * t * t - 6 * t * t + 4) / 6;
        weights[3] = t * t * t / 6;
        weights[2] = 1 - weights[0] - weights[1] - weights[3];
    }
}
