namespace Artwork.Maps;

/// <summary>Temperature and rainfall at the corners of the map squares.</summary>
internal sealed class Climate
{
    /// <summary>The fraction of its moisture that the wind loses per square, and per unit of height that it rises.</summary>
    private const float MoistureLoss = 0.002f;
    private const float ClimbMoistureLoss = 0.02f;
    private const float MoistureGain = 0.02f;

    /// <summary>How much the temperature drops per unit of height.</summary>
    private const float LapseRate = 0.012f;

    private const int RainSpread = 30;
    private const int MeanRadius = 12;

    /// <summary>Mean values of the surrounding squares.</summary>
    private readonly FloatGrid _meanRain;
    private readonly FloatGrid _meanWarmth;

    private readonly Erosion _land;
    private readonly Noise _noise;

    public Climate(int size, uint seed, Waters waters, Erosion land)
    {
        (_land, _noise) = (land, new Noise(seed));
        Warmth = new FloatGrid(size).Fill((x, y) =>
            1.02f - y / (float)size + 0.1f * _noise.Fractal(x / 120f, y / 120f, 4) - LapseRate * land.HeightAt(new Vector2(x, y)));
        Rain = SimulateRain(size, waters, land).Blur(RainSpread);
        Rain.Fill((x, y) => Rain[x, y] + 0.45f * _noise.Fractal(x / 110f + 7, y / 110f, 5));
        _meanRain = Rain.Blur(MeanRadius);
        _meanWarmth = Warmth.Blur(MeanRadius);
    }

    /// <summary>From 0 in the far north to 1 in the south.</summary>
    public FloatGrid Warmth { get; }

    /// <summary>From 0 in deserts to 1.</summary>
    public FloatGrid Rain { get; }

    /// <summary>Whether the surroundings of a position are desert. Green strips along rivers don't count.</summary>
    /// <remarks>The altitude is ignored, so mountains in a desert count as desert.</remarks>
    public bool IsDesert(Vector2 position) => Warmth.At(position) + LapseRate * _land.HeightAt(position) > 0.45f && _meanRain.At(position) < 0.41f;

    /// <summary>Whether a corner has permanent snow. It covers whole parts of a mountain range, not just single peaks.</summary>
    public bool IsSnowy(int x, int y)
    {
        // Distorted so that the border of the snow is irregular.
        var shift = new Vector2(_noise.Fractal(x / 18f, y / 18f, 3), _noise.Fractal(x / 18f + 40, y / 18f, 3));
        return _meanWarmth.At(new Vector2(x, y) + 12 * shift) < 0.14f;
    }

    /// <summary>
    /// Simulates the west wind, which takes up moisture over water and loses it over land. The rainfall is the remaining moisture.
    /// </summary>
    private static FloatGrid SimulateRain(int size, Waters waters, Erosion land)
    {
        var rain = new FloatGrid(size);
        Parallel.For(0, size, y =>
        {
            var (air, lastHeight) = (1f, 0f);
            for (var x = 0; x < size; x++)
            {
                var height = land.HeightAt(new Vector2(x, y));
                if (waters[x, y] is Water.Sea or Water.Lake)
                    air = Math.Min(1, air + MoistureGain);
                else
                    air *= 1 - MoistureLoss - ClimbMoistureLoss * Math.Max(0, height - lastHeight);
                lastHeight = height;
                rain[x, y] = air;
            }
        });
        return rain;
    }
}
