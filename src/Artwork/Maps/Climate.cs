namespace Artwork.Maps;

/// <summary>Warmth and rain at the corners of the map's squares.</summary>
internal sealed class Climate
{
    /// <summary>What the wind from the west loses on each square, on flat land and for each unit that it climbs.</summary>
    private const float Loss = 0.002f;
    private const float ClimbLoss = 0.02f;
    private const float Gain = 0.02f;

    /// <summary>The warmth that is lost on each unit of height.</summary>
    private const float Chill = 0.012f;

    private const int Reach = 30;
    private const int Around = 12;

    /// <summary>The means of some squares around.</summary>
    private readonly Field _usualRain;
    private readonly Field _usualWarmth;

    private readonly Erosion _land;
    private readonly Noise _noise;

    public Climate(int size, uint seed, Waters waters, Erosion land)
    {
        (_land, _noise) = (land, new Noise(seed));
        Warmth = new Field(size).Fill((x, y) =>
            1.02f - y / (float)size + 0.1f * _noise.Rough(x / 120f, y / 120f, 4) - Chill * land.At(new Vector2(x, y)));
        Rain = Blow(size, waters, land).Spread(Reach);
        Rain.Fill((x, y) => Rain[x, y] + 0.45f * _noise.Rough(x / 110f + 7, y / 110f, 5));
        _usualRain = Rain.Spread(Around);
        _usualWarmth = Warmth.Spread(Around);
    }

    /// <summary>From 0 in the far north to 1 in the south.</summary>
    public Field Warmth { get; }

    /// <summary>From 0 in deserts to 1.</summary>
    public Field Rain { get; }

    /// <summary>
    /// Whether all around a place is desert; the gardens along rivers don't count. Mountains belong to the land at their feet.
    /// </summary>
    public bool IsDesert(Vector2 place) => Warmth.At(place) + Chill * _land.At(place) > 0.45f && _usualRain.At(place) < 0.41f;

    /// <summary>Whether snow never melts at a corner. Whole parts of ranges carry it, not single peaks.</summary>
    public bool IsSnowy(int x, int y)
    {
        // Shifted, so that its border winds.
        var shift = new Vector2(_noise.Rough(x / 18f, y / 18f, 3), _noise.Rough(x / 18f + 40, y / 18f, 3));
        return _usualWarmth.At(new Vector2(x, y) + 12 * shift) < 0.14f;
    }

    /// <summary>Lets the wind carry water over the land; it falls where the air climbs.</summary>
    private static Field Blow(int size, Waters waters, Erosion land)
    {
        var rain = new Field(size);
        Parallel.For(0, size, y =>
        {
            var (air, last) = (1f, 0f);
            for (var x = 0; x < size; x++)
            {
                var height = land.At(new Vector2(x, y));
                if (waters[x, y] is Water.Sea or Water.Lake)
                    air = Math.Min(1, air + Gain);
                else
                    air *= 1 - Loss - ClimbLoss * Math.Max(0, height - last);
                last = height;
                rain[x, y] = air;
            }
        });
        return rain;
    }
}
