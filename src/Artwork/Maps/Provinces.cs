namespace Artwork.Maps;

/// <summary>Assigns each square to the city with the cheapest path to it.</summary>
/// <remarks>Also finds the neighboring cities that a road can connect: the paths of both meet at the border of their provinces.</remarks>
internal sealed class Provinces
{
    private const int None = -1;
    private const float Diagonal = 1.4142f;
    private const float SeaCost = 60;
    private const float RiverCost = 9;

    private readonly int _size;
    private readonly int[] _last;
    private readonly float[] _cost;
    private readonly byte[] _city;

    public Provinces(Terrain terrain, uint seed, IReadOnlyList<City> cities)
    {
        _size = terrain.Size;
        _last = new int[_size * _size];
        _cost = new float[_size * _size];
        _city = new byte[_size * _size];
        Array.Fill(_last, None);
        Array.Fill(_cost, float.MaxValue);
        Steps = CostOfSteps(terrain, new Noise(seed));
        Grow(cities, Steps);
        RouteCosts = FindRoutes(terrain);
    }

    /// <summary>The cost of the cheapest path over land between each pair of neighboring cities, by their ids.</summary>
    public IReadOnlyDictionary<(int From, int To), float> RouteCosts { get; }

    /// <summary>The cost of a step on each square.</summary>
    public FloatGrid Steps { get; }

    /// <summary>The id of the city to which a square belongs.</summary>
    public int this[int x, int y] => _city[y * _size + x];

    private static FloatGrid CostOfSteps(Terrain terrain, Noise noise) => new FloatGrid(terrain.Size).Fill((x, y) =>
    {
        var water = terrain.Waters[x, y] switch { Water.None => 0, Water.River => RiverCost, _ => SeaCost };
        var height = terrain.Erosion.At(new Vector2(x, y));
        var climb = MathF.Abs(height - terrain.Erosion.At(new Vector2(x + 3, y)))
            + MathF.Abs(height - terrain.Erosion.At(new Vector2(x, y + 3)));
        return 1.2f + water + 0.8f * climb + 0.12f * height + 5 * MathF.Abs(noise.Fractal(x / 22f, y / 22f, 2));
    });

    private void Grow(IReadOnlyList<City> cities, FloatGrid steps)
    {
        var edge = new PriorityQueue<int, float>();
        foreach (var city in cities)
        {
            var start = city.Y * _size + city.X;
            _city[start] = (byte)city.Id;
            _cost[start] = 0;
            edge.Enqueue(start, 0);
        }

        while (edge.TryDequeue(out var i, out var cost))
        {
            if (cost > _cost[i])
                continue;

            var (x, y) = (i % _size, i / _size);
            for (var stepY = -1; stepY <= 1; stepY++)
            {
                for (var stepX = -1; stepX <= 1; stepX++)
                {
                    if ((uint)(x + stepX) >= (uint)_size || (uint)(y + stepY) >= (uint)_size)
                        continue;

                    var other = i + stepY * _size + stepX;
                    var next = cost + (steps[x, y] + steps[x + stepX, y + stepY]) / 2 * (stepX != 0 && stepY != 0 ? Diagonal : 1);
                    if (next >= _cost[other])
                        continue;

                    (_cost[other], _last[other], _city[other]) = (next, i, _city[i]);
                    edge.Enqueue(other, next);
                }
            }
        }
    }

    private Dictionary<(int From, int To), float> FindRoutes(Terrain terrain)
    {
        var borders = new Dictionary<(int, int), (float Cost, int Here, int There)>();
        for (var i = 0; i < _city.Length - _size; i++)
        {
            foreach (var other in (ReadOnlySpan<int>)[i + 1, i + _size])
            {
                if (_city[i] == _city[other])
                    continue;

                var (here, there) = _city[i] < _city[other] ? (i, other) : (other, i);
                var (pair, cost) = ((_city[here], _city[there]), _cost[here] + _cost[there]);
                if (!borders.TryGetValue(pair, out var best) || cost < best.Cost)
                    borders[pair] = (cost, here, there);
            }
        }

        var costs = new Dictionary<(int From, int To), float>();
        foreach (var (pair, (cost, here, there)) in borders)
        {
            if (!RouteFrom(here).Concat(RouteFrom(there)).Any(i => terrain.Waters[i % _size, i / _size] is Water.Sea or Water.Lake))
                costs.Add(pair, cost);
        }

        return costs;
    }

    private IEnumerable<int> RouteFrom(int square)
    {
        for (var i = square; i != None; i = _last[i])
            yield return i;
    }
}
