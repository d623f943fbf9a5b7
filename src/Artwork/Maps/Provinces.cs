namespace Artwork.Maps;

/// <summary>Assigns each square to the city with the cheapest path to it.</summary>
/// <remarks>Where two provinces touch, the paths to both cities meet and form the route for a road between them.</remarks>
internal sealed class Provinces
{
    private const int None = -1;
    private const float DiagonalLength = 1.4142f;
    private const float SeaCost = 60;
    private const float RiverCost = 9;

    private readonly int _size;
    private readonly int[] _previousSquares;
    private readonly float[] _pathCosts;
    private readonly byte[] _cityIds;

    public Provinces(Terrain terrain, uint seed, IReadOnlyList<City> cities)
    {
        _size = terrain.Size;
        _previousSquares = new int[_size * _size];
        _pathCosts = new float[_size * _size];
        _cityIds = new byte[_size * _size];
        Array.Fill(_previousSquares, None);
        Array.Fill(_pathCosts, float.MaxValue);
        StepCosts = CalculateStepCosts(terrain, new Noise(seed));
        GrowProvinces(cities, StepCosts);
        RouteCosts = CalculateRouteCosts(terrain);
    }

    /// <summary>The cost of the cheapest path over land between each pair of neighboring cities, by their ids.</summary>
    public IReadOnlyDictionary<(int From, int To), float> RouteCosts { get; }

    /// <summary>The cost of a step on each square.</summary>
    public FloatGrid StepCosts { get; }

    /// <summary>The id of the city to which a square belongs.</summary>
    public int this[int x, int y] => _cityIds[y * _size + x];

    private static FloatGrid CalculateStepCosts(Terrain terrain, Noise noise) => new FloatGrid(terrain.Size).Fill((x, y) =>
    {
        var water = terrain.Waters[x, y] switch { Water.None => 0, Water.River => RiverCost, _ => SeaCost };
        var height = terrain.Land.GetHeight(new Vector2(x, y));
        var climb = MathF.Abs(height - terrain.Land.GetHeight(new Vector2(x + 3, y)))
            + MathF.Abs(height - terrain.Land.GetHeight(new Vector2(x, y + 3)));
        return 1.2f + water + 0.8f * climb + 0.12f * height + 5 * MathF.Abs(noise.SampleFractal(x / 22f, y / 22f, 2));
    });

    private void GrowProvinces(IReadOnlyList<City> cities, FloatGrid stepCosts)
    {
        var frontier = new PriorityQueue<int, float>();
        foreach (var city in cities)
        {
            var start = city.Y * _size + city.X;
            _cityIds[start] = (byte)city.Id;
            _pathCosts[start] = 0;
            frontier.Enqueue(start, 0);
        }

        while (frontier.TryDequeue(out var i, out var cost))
        {
            if (cost > _pathCosts[i])
                continue;

            var (x, y) = (i % _size, i / _size);
            for (var stepY = -1; stepY <= 1; stepY++)
            {
                for (var stepX = -1; stepX <= 1; stepX++)
                {
                    if ((uint)(x + stepX) >= (uint)_size || (uint)(y + stepY) >= (uint)_size)
                        continue;

                    var other = i + stepY * _size + stepX;
                    var next = cost
                        + (stepCosts[x, y] + stepCosts[x + stepX, y + stepY]) / 2 * (stepX != 0 && stepY != 0 ? DiagonalLength : 1);
                    if (next >= _pathCosts[other])
                        continue;

                    (_pathCosts[other], _previousSquares[other], _cityIds[other]) = (next, i, _cityIds[i]);
                    frontier.Enqueue(other, next);
                }
            }
        }
    }

    private Dictionary<(int From, int To), float> CalculateRouteCosts(Terrain terrain)
    {
        var borders = new Dictionary<(int, int), (float Cost, int Here, int There)>();
        for (var i = 0; i < _cityIds.Length - _size; i++)
        {
            foreach (var other in (ReadOnlySpan<int>)[i + 1, i + _size])
            {
                if (_cityIds[i] == _cityIds[other])
                    continue;

                var (here, there) = _cityIds[i] < _cityIds[other] ? (i, other) : (other, i);
                var (pair, cost) = ((_cityIds[here], _cityIds[there]), _pathCosts[here] + _pathCosts[there]);
                if (!borders.TryGetValue(pair, out var best) || cost < best.Cost)
                    borders[pair] = (cost, here, there);
            }
        }

        var costs = new Dictionary<(int From, int To), float>();
        foreach (var (pair, (cost, here, there)) in borders)
        {
            if (!TraceRoute(here).Concat(TraceRoute(there)).Any(i => terrain.Waters[i % _size, i / _size] is Water.Sea or Water.Lake))
                costs.Add(pair, cost);
        }

        return costs;
    }

    private IEnumerable<int> TraceRoute(int startSquare)
    {
        for (var i = startSquare; i != None; i = _previousSquares[i])
            yield return i;
    }
}
