namespace Artwork.Maps;

/// <summary>Determines which corners of the map squares are in a sea, lake or river.</summary>
internal sealed class WaterMap
{
    /// <summary>The minimum number of connected corners that form a lake or an island. Smaller ones are removed.</summary>
    private const int MinPatchSize = 60;

    /// <summary>The flow at which a river starts, and the maximum width of rivers in map squares.</summary>
    private const float MinRiverFlow = 70;
    private const float MaxRiverWidth = 6;

    /// <summary>The distance from the start of a river to the center of the rock above it.</summary>
    private const float SourceRockDistance = 0.8f;

    private readonly int _size;
    private readonly Water[] _waterTypes;

    /// <summary>Determines seas and lakes. Rivers are added by <see cref="AddRivers"/>.</summary>
    public WaterMap(int size, Sketch sketch)
    {
        _size = size;
        _waterTypes = new Water[size * size];
        Parallel.For(0, _waterTypes.Length, i =>
            _waterTypes[i] = sketch.GetLandLevel(new Vector2(i % size, i / size)) < 0 ? Water.Lake : Water.None);
        ClassifyPatches();
    }

    public Water this[int x, int y] => _waterTypes[y * _size + x];

    /// <summary>The positions of springs in map squares, slightly above the start of each river.</summary>
    public List<Vector2> RiverSources { get; } = [];

    public bool IsSea(Vector2 position) =>
        this[Math.Clamp((int)position.X, 0, _size - 1), Math.Clamp((int)position.Y, 0, _size - 1)] == Water.Sea;

    /// <summary>Draws rivers along the drainage, as smooth curves between the grid points.</summary>
    public void AddRivers(ErodedLand land)
    {
        var fed = land.UpstreamOrder.Where(index => land.Flow[index] >= MinRiverFlow)
            .Select(index => land.DownstreamIndices[index]).ToHashSet();
        foreach (var source in land.UpstreamOrder)
        {
            var middle = land.DownstreamIndices[source];
            if (land.Flow[source] < MinRiverFlow || land.IsSea[middle])
                continue;

            var end = land.DownstreamIndices[middle];
            var from = (land.Positions[source] + land.Positions[middle]) / 2;
            if (!fed.Contains(source))
                RiverSources.Add(from + SourceRockDistance * Vector2.Normalize(land.Positions[source] - from));
            var to = land.IsSea[end] ? land.Positions[end] : (land.Positions[middle] + land.Positions[end]) / 2;
            var width = Math.Min(MaxRiverWidth, 1.6f + MathF.Sqrt(land.Flow[source]) / 22);
            for (var t = 0f; t < 1; t += 0.1f)
                DrawRiverDisc(Vector2.Lerp(Vector2.Lerp(from, land.Positions[middle], t), Vector2.Lerp(land.Positions[middle], to, t), t),
                    width / 2);
        }
    }

    private void DrawRiverDisc(Vector2 center, float radius)
    {
        for (var y = (int)MathF.Ceiling(center.Y - radius); y <= center.Y + radius; y++)
        {
            for (var x = (int)MathF.Ceiling(center.X - radius); x <= center.X + radius; x++)
            {
                if (Vector2.DistanceSquared(center, new Vector2(x, y)) <= radius * radius && this[x, y] == Water.None)
                    _waterTypes[y * _size + x] = Water.River;
            }
        }
    }

    /// <summary>Distinguishes the open sea from lakes, and removes lakes and islands that are too small.</summary>
    private void ClassifyPatches()
    {
        var isKnown = new bool[_waterTypes.Length];
        var patch = new List<int>();
        for (var i = 0; i < _waterTypes.Length; i++)
        {
            if (isKnown[i])
                continue;

            var type = _waterTypes[i];
            FloodFill(i, isKnown, patch);
            if (i == 0)
                type = Water.Sea;
            else if (patch.Count < MinPatchSize)
                type = _waterTypes[i - 1];
            foreach (var corner in patch)
                _waterTypes[corner] = type;
        }
    }

    /// <summary>Collects all connected corners of the same type (flood fill).</summary>
    private void FloodFill(int start, bool[] isKnown, List<int> patch)
    {
        patch.Clear();
        patch.Add(start);
        isKnown[start] = true;
        for (var next = 0; next < patch.Count; next++)
        {
            var (x, y) = (patch[next] % _size, patch[next] / _size);
            Visit(x > 0, -1);
            Visit(x < _size - 1, 1);
            Visit(y > 0, -_size);
            Visit(y < _size - 1, _size);

            void Visit(bool isInside, int step)
            {
                var other = patch[next] + step;
                if (!isInside || isKnown[other] || _waterTypes[other] != _waterTypes[start])
                    return;

                isKnown[other] = true;
                patch.Add(other);
            }
        }
    }
}
