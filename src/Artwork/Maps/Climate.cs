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

    private const int RainBlurRadius = 30;
    private const int MeanBlurRadius = 12;

    /// <summary>Mean values of the surrounding squares.</summary>
    private readonly FloatGrid _meanRainfall;
    private readonly FloatGrid _meanTemperature;

    private readonly ErodedLand _land;
    private readonly Noise _noise;

    public Climate(int size, uint seed, WaterMap waters, ErodedLand land)
    {
        (_land, _noise) = (land, new Noise(seed));
        Temperature = new FloatGrid(size).Fill((x, y) =>
            1.02f - y / (float)size + 0.1f * _noise.SampleFractal(x / 120f, y / 120f, 4) - LapseRate * land.GetHeight(new Vector2(x, y)));
        Rainfall = SimulateRainfall(size, waters, land).Blur(RainBlurRadius);
        Rainfall.Fill((x, y) => Rainfall[x, y] + 0.45f * _noise.SampleFractal(x / 110f + 7, y / 110f, 5));
        _meanRainfall = Rainfall.Blur(MeanBlurRadius);
        _meanTemperature = Temperature.Blur(MeanBlurRadius);
    }

    /// <summary>From 0 in the far north to 1 in the south.</summary>
    public FloatGrid Temperature { get; }

    /// <summary>From 0 (dry) to about 1 (wet).</summary>
    public FloatGrid Rainfall { get; }

    /// <summary>Whether a position is in a desert. This includes the green strips along its rivers.</summary>
    /// <remarks>The altitude is ignored, so mountains in a desert count as desert.</remarks>
    public bool IsDesert(Vector2 position) =>
        Temperature.Sample(position) + LapseRate * _land.GetHeight(position) > 0.45f && _meanRainfall.Sample(position) < 0.41f;

    /// <summary>Whether a corner has permanent snow. It covers whole parts of a mountain range, not just single peaks.</summary>
    public bool HasPermanentSnow(int x, int y)
    {
        // Distorted so that the border of the snow is irregular.
        var shift = new Vector2(_noise.SampleFractal(x / 18f, y / 18f, 3), _noise.SampleFractal(x / 18f + 40, y / 18f, 3));
        return _meanTemperature.Sample(new Vector2(x, y) + 12 * shift) < 0.14f;
    }

    /// <summary>
    /// Simulates the west wind, which takes up moisture over water and loses it over land. The rainfall is the remaining moisture.
    /// </summary>
    private static FloatGrid SimulateRainfall(int size, WaterMap waters, ErodedLand land)
    {
        var rain = new FloatGrid(size);
        Parallel.For(0, size, y =>
        {
            var (air, lastHeight) = (1f, 0f);
            for (var x = 0; x < size; x++)
            {
                var height = land.GetHeight(new Vector2(x, y));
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
