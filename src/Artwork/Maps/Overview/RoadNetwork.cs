namespace Artwork.Maps;

/// <summary>The road network as smooth lines, which connect cities, junctions and dead ends.</summary>
internal sealed class RoadNetwork
{
    private const int SmoothingPasses = 14;

    private readonly int _size;
    private readonly Realm _realm;
    private readonly HashSet<int> _citySquares;
    private readonly HashSet<(int Square, int Direction)> _visitedDirections = [];

    public RoadNetwork(int size, Realm realm)
    {
        (_size, _realm) = (size, realm);
        _citySquares = [.. realm.Cities.Select(city => city.Y * size + city.X)];
        for (var square = 0; square < size * size; square++)
        {
            if (!IsNode(square))
                continue;

            foreach (var direction in RoadShape.GetDirections(GetShape(square)))
            {
                if (_visitedDirections.Add((square, direction)))
                    Lines.Add(TraceLine(square, direction));
            }
        }
    }

    /// <summary>The first and the last square of each line, and its positions in map squares.</summary>
    public List<(int From, int To, Vector2[] Positions)> Lines { get; } = [];

    private int GetShape(int square) => _realm.Roads.GetShape(square % _size, square / _size);

    private bool IsNode(int square) =>
        GetShape(square) is not 0 and var shape && (BitOperations.PopCount((uint)shape) != 2 || _citySquares.Contains(square));

    private (int, int, Vector2[]) TraceLine(int start, int direction)
    {
        var (square, positions) = (start, new List<Vector2> { GetCenter(start) });
        while (true)
        {
            var (x, y) = RoadShape.GetStep(direction);
            square += y * _size + x;
            positions.Add(GetCenter(square));
            var back = RoadShape.GetOpposite(direction);
            if (IsNode(square))
            {
                _visitedDirections.Add((square, back));
                return (start, square, Smooth(positions));
            }

            direction = RoadShape.GetDirections(GetShape(square)).First(next => next != back);
        }
    }

    private Vector2 GetCenter(int square) => new(square % _size + 0.5f, square / _size + 0.5f);

    private static Vector2[] Smooth(List<Vector2> positions)
    {
        for (var i = 0; i < SmoothingPasses; i++)
        {
            var last = positions[0];
            for (var j = 1; j < positions.Count - 1; j++)
                (last, positions[j]) = (positions[j], (last + 2 * positions[j] + positions[j + 1]) / 4);
        }

        return [.. positions];
    }
}
