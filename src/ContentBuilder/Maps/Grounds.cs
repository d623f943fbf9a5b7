namespace ContentBuilder.Maps;

/// <summary>The kind of ground at the corners of the map's squares, and the layers that draw it.</summary>
internal sealed class Grounds
{
    private const int Full = 15;
    private const int TilesOfType = 32;
    private const int WaterRank = 5;

    /// <summary>Water over water.</summary>
    private const int DeepRank = 6;

    /// <summary>From low to high: a kind covers those before it.</summary>
    private static readonly Ground[] s_order =
        [Ground.Sand, Ground.Earth, Ground.Meadow, Ground.Rock, Ground.Snow, Ground.Water, Ground.Water];

    private readonly int _size;
    private readonly Realm _realm;
    private readonly Noise _noise;
    private readonly byte[] _ranks;

    public Grounds(Terrain terrain, Realm realm, uint seed)
    {
        (_size, _realm, _noise) = (terrain.Size + 1, realm, new Noise(seed));
        _ranks = new byte[_size * _size];
        Parallel.For(0, _size, y =>
        {
            for (var x = 0; x < _size; x++)
                _ranks[y * _size + x] = (byte)RankIn(terrain, x, y);
        });
    }

    public Ground At(int x, int y) => s_order[RankAt(x, y)];

    /// <summary>Whether people of a near city work the ground.</summary>
    public bool IsField(int x, int y) => At(x, y) == Ground.Earth && IsWorked(x, y);

    /// <summary>The corners of a square that are water: 1 this one, 2 the next column's, 4 the next row's, 8 both's.</summary>
    public int ShoreOf(int x, int y) => CornersFrom(WaterRank, x, y);

    /// <summary>The texture numbers of the square above a corner, the base as the lowest byte.</summary>
    public uint LayersOf(int x, int y)
    {
        var code = 0u;
        var layer = 0;
        for (var rank = 0; rank < s_order.Length; rank++)
        {
            var corners = CornersFrom(rank, x, y);
            if (corners == CornersFrom(rank + 1, x, y) && !(corners == Full && rank == WaterRank))
                continue;

            code |= (uint)((int)s_order[rank] * TilesOfType + corners) << 8 * layer++;
        }

        return code;
    }

    private int CornersFrom(int rank, int x, int y) =>
        (RankAt(x, y) >= rank ? 1 : 0) + (RankAt(x + 1, y) >= rank ? 2 : 0)
        + (RankAt(x, y + 1) >= rank ? 4 : 0) + (RankAt(x + 1, y + 1) >= rank ? 8 : 0);

    private int RankAt(int x, int y) => _ranks[y * _size + x];

    private bool IsWorked(int x, int y)
    {
        var way = _realm.ToCity.At(new Vector2(x, y));
        return way is > 3 and < 18 && _noise.At(x / 5f, y / 5f) > way / 40 - 0.1f;
    }

    private int RankIn(Terrain terrain, int x, int y)
    {
        var (fine, wide) = (_noise.Rough(x / 12f, y / 12f, 3), _noise.Rough(x / 45f + 30, y / 45f, 4));
        if (terrain.Waters[x, y] != Water.None)
            return terrain.ToLand[x, y] > 5 + 3 * fine ? DeepRank : WaterRank;

        // Rivers make narrow gardens in the desert.
        var garden = 0.3f * Math.Max(0, 1 - terrain.ToWater[x, y] / 7);
        var rain = terrain.Climate.Rain[x, y] + 0.1f * wide + 0.05f * fine + garden;
        var warmth = terrain.Climate.Warmth[x, y];
        if (warmth + 0.04f * fine < 0.13f)
            return RankOf(Ground.Snow);
        if (terrain.Heights.At(new Vector2(x, y)) + 3 * fine > 8)
            return RankOf(Ground.Rock);
        if ((warmth > 0.3f && terrain.ToSea[x, y] < 2 + 3 * wide) || (warmth > 0.45f && rain < 0.42f))
            return RankOf(Ground.Sand);
        var isHeath = wide < -0.3f || warmth + 0.15f * wide < 0.19f;
        return RankOf(rain < 0.55f || isHeath || IsWorked(x, y) ? Ground.Earth : Ground.Meadow);
    }

    private static int RankOf(Ground ground) => Array.IndexOf(s_order, ground);
}
