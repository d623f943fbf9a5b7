namespace Artwork.Maps;

/// <summary>Seas, lakes and rivers at the corners of the map's squares.</summary>
internal sealed class Waters
{
    /// <summary>Corners of the smallest lake and island.</summary>
    private const int LeastSize = 60;

    /// <summary>Places of the net whose water makes a river, and the width of the largest rivers in squares.</summary>
    private const float FirstFlow = 70;
    private const float MostWidth = 6;

    /// <summary>From a river's first water to the middle of the rock above it.</summary>
    private const float ToSource = 0.8f;

    private readonly int _size;
    private readonly Water[] _kinds;

    /// <summary>Finds seas and lakes; rivers follow with <see cref="AddRivers"/>.</summary>
    public Waters(int size, Sketch sketch)
    {
        _size = size;
        _kinds = new Water[size * size];
        Parallel.For(0, _kinds.Length, i =>
            _kinds[i] = sketch.Land(new Vector2(i % size, i / size)) < 0 ? Water.Lake : Water.None);
        SortPatches();
    }

    public Water this[int x, int y] => _kinds[y * _size + x];

    public bool IsSea(Vector2 place) =>
        this[Math.Clamp((int)place.X, 0, _size - 1), Math.Clamp((int)place.Y, 0, _size - 1)] == Water.Sea;

    /// <summary>Where rivers come out of the ground, in squares, a little above their first water.</summary>
    public List<Vector2> Sources { get; } = [];

    /// <summary>Draws the ways of the water, rounded between the places of the net.</summary>
    public void AddRivers(Erosion land)
    {
        var fed = land.Upwards.Where(place => land.Flow[place] >= FirstFlow).Select(place => land.Next[place]).ToHashSet();
        foreach (var source in land.Upwards)
        {
            var middle = land.Next[source];
            if (land.Flow[source] < FirstFlow || land.IsSea[middle])
                continue;

            var end = land.Next[middle];
            var from = (land.Places[source] + land.Places[middle]) / 2;
            if (!fed.Contains(source))
                Sources.Add(from + ToSource * Vector2.Normalize(land.Places[source] - from));
            var to = land.IsSea[end] ? land.Places[end] : (land.Places[middle] + land.Places[end]) / 2;
            var width = Math.Min(MostWidth, 1.6f + MathF.Sqrt(land.Flow[source]) / 22);
            for (var t = 0f; t < 1; t += 0.1f)
                Draw(Vector2.Lerp(Vector2.Lerp(from, land.Places[middle], t), Vector2.Lerp(land.Places[middle], to, t), t), width / 2);
        }
    }

    private void Draw(Vector2 centre, float radius)
    {
        for (var y = (int)MathF.Ceiling(centre.Y - radius); y <= centre.Y + radius; y++)
        {
            for (var x = (int)MathF.Ceiling(centre.X - radius); x <= centre.X + radius; x++)
            {
                if (Vector2.DistanceSquared(centre, new Vector2(x, y)) <= radius * radius && this[x, y] == Water.None)
                    _kinds[y * _size + x] = Water.River;
            }
        }
    }

    /// <summary>Tells the open sea from lakes, and gives up what is too small.</summary>
    private void SortPatches()
    {
        var isKnown = new bool[_kinds.Length];
        var patch = new List<int>();
        for (var i = 0; i < _kinds.Length; i++)
        {
            if (isKnown[i])
                continue;

            var kind = _kinds[i];
            Spread(i, isKnown, patch);
            if (i == 0)
                kind = Water.Sea;
            else if (patch.Count < LeastSize)
                kind = _kinds[i - 1];
            foreach (var corner in patch)
                _kinds[corner] = kind;
        }
    }

    /// <summary>Collects all corners of one kind that hang together.</summary>
    private void Spread(int start, bool[] isKnown, List<int> patch)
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
                if (!isInside || isKnown[other] || _kinds[other] != _kinds[start])
                    return;

                isKnown[other] = true;
                patch.Add(other);
            }
        }
    }
}
