namespace Artwork.Maps;

/// <summary>The type of ground at the corners of the map squares, and the texture layers of the squares.</summary>
internal sealed class GroundMap
{
    /// <summary>
    /// The corners of a square as bits: 1 is at the square's own row and column, 2 at the next column, 4 at the next row, and 8 at both.
    /// </summary>
    public const int AllCorners = 15;

    /// <summary>A tile's texture index is its type of ground × <see cref="TilesPerGroundType"/> + the corners that it covers.</summary>
    public const int TilesPerGroundType = 32;

    private const int WaterRank = 7;

    /// <summary>Deep water is a second layer of water on top of the first, and the deepest water a third one.</summary>
    private const int DeepWaterRank = 8;
    private const int DeepestWaterRank = 9;

    /// <summary>Maximum distance of snow patches, and of gaps in the snow, from the border of the permanent snow. In map squares.</summary>
    private const float MaxSnowPatchDistance = 4;

    /// <summary>Types of ground by rank. Water has a rank for each depth.</summary>
    private static readonly Ground[] s_groundsByRank = [.. GroundOrder.All, Ground.Water, Ground.Water];

    private readonly int _size;
    private readonly Terrain _terrain;
    private readonly MapObjects _objects;
    private readonly Noise _noise;
    private readonly byte[] _ranks;

    public GroundMap(Terrain terrain, MapObjects objects, uint seed)
    {
        (_size, _terrain, _objects, _noise) = (terrain.Size + 1, terrain, objects, new Noise(seed));
        _ranks = new byte[_size * _size];
        Parallel.For(0, _size, y =>
        {
            for (var x = 0; x < _size; x++)
                _ranks[y * _size + x] = (byte)ChooseRank(x, y);
        });
    }

    public Ground GetGround(int x, int y) => s_groundsByRank[GetCornerRank(x, y)];

    /// <summary>Turns the ground around the center of a wood into forest floor.</summary>
    public void AddForestFloor(Vector2 center, float radius)
    {
        for (var y = (int)MathF.Ceiling(center.Y - radius); y <= center.Y + radius; y++)
        {
            for (var x = (int)MathF.Ceiling(center.X - radius); x <= center.X + radius; x++)
            {
                if (Vector2.Distance(center, new Vector2(x, y)) <= radius
                    && GetGround(x, y) is Ground.Meadow or Ground.Heath or Ground.Earth)
                    _ranks[y * _size + x] = (byte)GetRank(Ground.Woods);
            }
        }
    }

    /// <summary>Breaks up the border of the permanent snow into patches.</summary>
    /// <remarks>Trees and resources depend on the ground, so this must come after they are placed. Otherwise they would change.</remarks>
    public void AddSnowPatches()
    {
        for (var y = 0; y < _size; y++)
        {
            for (var x = 0; x < _size; x++)
            {
                if (_terrain.DistanceToSnowLine[x, y] > MaxSnowPatchDistance || GetGround(x, y) == Ground.Water)
                    continue;

                if (HasSnow(x, y))
                    _ranks[y * _size + x] = (byte)GetRank(Ground.Snow);
                else if (GetGround(x, y) == Ground.Snow)
                    _ranks[y * _size + x] = (byte)ChooseLandRank(x, y);
            }
        }
    }

    /// <summary>The corners of a square that water covers, as bits of <see cref="AllCorners"/>.</summary>
    public int GetWaterCorners(int x, int y) => GetCoveredCorners(WaterRank, x, y);

    /// <summary>The texture indices of a square, with the lowest layer in the lowest byte.</summary>
    public uint GetPackedLayers(int x, int y)
    {
        var code = 0u;
        var layer = 0;
        for (var rank = 0; rank < s_groundsByRank.Length; rank++)
        {
            var corners = GetCoveredCorners(rank, x, y);
            if (corners == GetCoveredCorners(rank + 1, x, y) && !(corners == AllCorners && rank is WaterRank or DeepWaterRank))
                continue;

            code |= (uint)((int)s_groundsByRank[rank] * TilesPerGroundType + corners) << 8 * layer++;
        }

        return code;
    }

    private int GetCoveredCorners(int rank, int x, int y) =>
        (GetCornerRank(x, y) >= rank ? 1 : 0) + (GetCornerRank(x + 1, y) >= rank ? 2 : 0)
        + (GetCornerRank(x, y + 1) >= rank ? 4 : 0) + (GetCornerRank(x + 1, y + 1) >= rank ? 8 : 0);

    private int GetCornerRank(int x, int y) => _ranks[y * _size + x];

    private bool HasSnow(int x, int y)
    {
        // Trees and mountains are white if any corner of their square has snow, so the ground around them is uniform.
        if (_objects.FindNearest(new Vector2(x, y), maxDistance: 1) is { Position: var center })
            return _terrain.Climate.HasPermanentSnow((int)MathF.Round(center.X), (int)MathF.Round(center.Y));

        var distance = _terrain.DistanceToSnowLine[x, y];
        return MaxSnowPatchDistance * _noise.SampleFractal(x / 2.3f, y / 2.3f, 2)
            > (_terrain.Climate.HasPermanentSnow(x, y) ? -distance : distance);
    }

    private int ChooseRank(int x, int y)
    {
        if (_terrain.Waters[x, y] != Water.None)
        {
            // The noise blurs the borders between depths.
            var (fine, wide) = SampleNoise(x, y);
            var distance = _terrain.DistanceToLand[x, y];
            var depth = distance - 4 * fine - 2 * wide + 1.5f * _noise.Sample(x * 7.3f, y * 5.9f);
            return depth switch { > 16 => DeepestWaterRank, > 7 => DeepWaterRank, _ => WaterRank };
        }

        return _terrain.Climate.HasPermanentSnow(x, y) ? GetRank(Ground.Snow) : ChooseLandRank(x, y);
    }

    /// <summary>The rank of dry land without snow.</summary>
    private int ChooseLandRank(int x, int y)
    {
        var (fine, wide) = SampleNoise(x, y);

        // Rivers have narrow green banks in the desert. They are wider than one square, since a strip of single squares would look jagged.
        var greenBank = 0.3f * (1 - Math.Clamp(_terrain.DistanceToWater[x, y], 2.5f, 7) / 7);
        var (position, warmth) = (new Vector2(x, y), _terrain.Climate.Temperature[x, y]);
        var rain = _terrain.Climate.Rainfall[x, y] + 0.1f * wide + 0.05f * fine + greenBank;

        // Hills and mountains are surrounded by meadows with some scree. In deserts, they are surrounded by sand.
        if (_objects.GetDistanceToMountain(position, MountainKind.Table, MountainKind.Pillar) < 1.2f + fine)
            return GetRank(Ground.Sand);
        var toMountain = _objects.GetDistanceToMountain(position, MountainKind.Hill, MountainKind.Pillar);

        // Distorted so that the border of the desert is irregular.
        var isDesert = _terrain.Climate.IsDesert(position + 5 * new Vector2(fine, wide));
        if (toMountain < Math.Max(0.8f, 1.7f + 3 * fine) && !isDesert)
            return GetRank(toMountain > 0.6f && fine > 0.15f ? Ground.Rock : Ground.Meadow);
        if ((warmth > 0.3f && _terrain.DistanceToSea[x, y] < 2 + 3 * wide) || (warmth > 0.45f && rain < 0.42f && isDesert))
            return GetRank(Ground.Sand);
        if (rain < 0.53f)
            return GetRank(Ground.Earth);
        return GetRank(wide + 0.3f * fine < -0.34f || warmth + 0.15f * wide < 0.19f ? Ground.Heath : Ground.Meadow);
    }

    private (float Fine, float Wide) SampleNoise(int x, int y) =>
        (_noise.SampleFractal(x / 12f, y / 12f, 3), _noise.SampleFractal(x / 45f + 30, y / 45f, 4));

    private static int GetRank(Ground ground) => Array.IndexOf(s_groundsByRank, ground);
}
