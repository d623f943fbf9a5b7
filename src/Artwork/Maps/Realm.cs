namespace Artwork.Maps;

/// <summary>Cities, their provinces and states, and the roads between them.</summary>
internal sealed class Realm
{
    private const int CityCount = 44;
    private const int StateCount = 10;
    private const int StateIterationCount = 8;

    /// <summary>Added to a state's distance for each city that it already has, to keep states similar in size.</summary>
    private const float StateSizePenalty = 12;

    /// <summary>In map squares.</summary>
    private const float MinCityDistance = 80;

    public Realm(Terrain terrain, uint seed)
    {
        Cities = PlaceCities(terrain, new Noise(seed));
        Provinces = new Provinces(terrain, seed + 1, Cities);
        var roads = SelectRoads(Provinces.RouteCosts);
        Roads = new RoadGrid(terrain, Provinces.StepCosts);
        foreach (var (from, to) in roads.OrderBy(static road => road.Value).Select(static road => road.Key))
            Roads.BuildRoad(Cities[from - 1], Cities[to - 1]);
        AssignStates(roads);
        DistanceToRoad = FloatGrid.CreateDistanceField(terrain.Size, (x, y) => Roads.GetShape(x, y) != 0);
        DistanceToCity = FloatGrid.CreateDistanceField(terrain.Size, (x, y) => Cities.Any(city => city.X == x && city.Y == y));
    }

    public IReadOnlyList<City> Cities { get; }

    public Provinces Provinces { get; }

    public RoadGrid Roads { get; }

    /// <summary>The distance to the nearest road in map squares.</summary>
    public FloatGrid DistanceToRoad { get; }

    /// <summary>The distance to the nearest city in map squares.</summary>
    public FloatGrid DistanceToCity { get; }

    /// <summary>Places cities at the best positions: flat, not too cold or dry, and near water.</summary>
    private static List<City> PlaceCities(Terrain terrain, Noise noise)
    {
        var positions = new List<(float Worth, int X, int Y)>();
        for (var y = 0; y < terrain.Size; y += 3)
        {
            for (var x = 0; x < terrain.Size; x += 3)
            {
                if (terrain.DistanceToWater[x, y] < 5)
                    continue;

                var (warmth, rain) = (terrain.Climate.Temperature[x, y], terrain.Climate.Rainfall[x, y]);
                var worth = 0.4f * noise.Sample(x / 9f, y / 9f) + 0.7f * Math.Min(warmth, 0.4f) + 0.5f * Math.Min(rain, 0.6f)
                    - 0.12f * terrain.Land.GetHeight(new Vector2(x, y)) - 0.03f * Math.Min(terrain.DistanceToWater[x, y], 25);
                positions.Add((worth, x, y));
            }
        }

        var cities = new List<City>();
        foreach (var (_, x, y) in positions.OrderByDescending(static position => position.Worth))
        {
            if (cities.Count == CityCount)
                break;
            if (cities.TrueForAll(city => Vector2.Distance(new Vector2(x, y), new Vector2(city.X, city.Y)) >= MinCityDistance))
                cities.Add(new City(cities.Count + 1, x, y));
        }

        return cities;
    }

    /// <summary>Leaves out roads between two cities that are both clearly closer to a third one than to each other.</summary>
    private static Dictionary<(int From, int To), float> SelectRoads(IReadOnlyDictionary<(int From, int To), float> routeCosts)
    {
        return routeCosts.Where(road => !Enumerable.Range(1, CityCount).Any(
            city => Math.Max(CostOf(road.Key.From, city), CostOf(city, road.Key.To)) < 0.8f * road.Value)).ToDictionary();

        float CostOf(int a, int b) => routeCosts.TryGetValue(a < b ? (a, b) : (b, a), out var cost) ? cost : float.MaxValue;
    }

    /// <summary>Groups cities into states by their distances on roads. The capital is the most central city of its state.</summary>
    private void AssignStates(Dictionary<(int From, int To), float> roads)
    {
        var distances = CalculateCityDistances(roads);

        // Cities without roads, such as on islands, join a state, but can't be its capital.
        City[] candidates = [.. Cities.Where(city => roads.Keys.Any(road => road.From == city.Id || road.To == city.Id))];
        if (candidates is [])
            throw new InvalidDataException("the land is too small for two cities with a road between them");

        var capitals = new List<City> { candidates[0] };
        while (capitals.Count < Math.Min(StateCount, candidates.Length))
            capitals.Add(candidates.MaxBy(city => capitals.Min(capital => distances[city.Id, capital.Id]))!);

        for (var round = 0; round < StateIterationCount; round++)
        {
            int[] sizes = [.. capitals.Select((_, i) => Cities.Count(city => city.State == i + 1))];
            foreach (var city in Cities)
                city.State = 1 + Enumerable.Range(0, capitals.Count)
                    .MinBy(state => distances[city.Id, capitals[state].Id] + StateSizePenalty * sizes[state]);
            for (var i = 0; i < capitals.Count; i++)
            {
                var members = Cities.Where(city => city.State == i + 1).ToArray();
                capitals[i] = candidates.Intersect(members).MinBy(city => members.Sum(other => distances[city.Id, other.Id]))
                    ?? capitals[i];
            }
        }

        foreach (var state in Cities.GroupBy(static city => city.State))
        {
            var province = 0;
            foreach (var city in state.OrderBy(city => distances[city.Id, capitals[city.State - 1].Id]))
                city.Province = ++province;
        }
    }

    /// <summary>The shortest distances between all cities (Floyd–Warshall). Without a road, distances count more.</summary>
    private float[,] CalculateCityDistances(Dictionary<(int From, int To), float> roads)
    {
        const float withoutRoad = 2.5f;
        var distances = new float[Cities.Count + 1, Cities.Count + 1];
        foreach (var a in Cities)
        {
            foreach (var b in Cities)
            {
                var length = Vector2.Distance(new Vector2(a.X, a.Y), new Vector2(b.X, b.Y));
                distances[a.Id, b.Id] = roads.ContainsKey((Math.Min(a.Id, b.Id), Math.Max(a.Id, b.Id))) ? length : withoutRoad * length;
            }
        }

        foreach (var via in Cities)
        {
            foreach (var a in Cities)
            {
                foreach (var b in Cities)
                    distances[a.Id, b.Id] = Math.Min(distances[a.Id, b.Id], distances[a.Id, via.Id] + distances[via.Id, b.Id]);
            }
        }

        return distances;
    }
}
