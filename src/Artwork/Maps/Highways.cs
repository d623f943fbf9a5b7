namespace Artwork.Maps;

/// <summary>
/// The roads between cities, square by square. They bend gently, cross rivers straight, and a later one joins those that are
/// there rather than run beside them.
/// </summary>
internal sealed class Highways
{
    private const int Ways = RoadShape.Ways;

    /// <summary>A step on a road that is there costs this part; one right beside it, without joining, this much more.</summary>
    private const float Used = 0.3f;
    private const float Beside = 6;

    /// <summary>What a square of bridge costs more than its water: none leads along a river.</summary>
    private const float Bridge = 2;

    /// <summary>What a bend costs.</summary>
    private const float Bend = 1.5f;

    /// <summary>Roads that meet on a square.</summary>
    private const int MostWays = 3;

    private readonly int _size;
    private readonly Terrain _terrain;
    private readonly Field _costs;
    private readonly byte[] _shapes;

    /// <summary>Whether a road is at most two squares away.</summary>
    private readonly bool[] _isBeside;

    private readonly bool[] _isBridge;

    /// <summary>The best way so far to a square in each direction, for the search that bears the number.</summary>
    private readonly float[] _best;
    private readonly int[] _last;
    private readonly int[] _search;
    private int _number;

    public Highways(Terrain terrain, Field costs)
    {
        (_size, _terrain, _costs) = (terrain.Size, terrain, costs);
        _shapes = new byte[_size * _size];
        _isBeside = new bool[_shapes.Length];
        _isBridge = [.. Enumerable.Range(0, _shapes.Length).Select(i => HasWater(i % _size, i / _size))];
        _best = new float[_shapes.Length * Ways];
        _last = new int[_best.Length];
        _search = new int[_best.Length];
    }

    /// <summary>The directions in which roads lead from a square: a bit for each, as in <see cref="RoadShape"/>.</summary>
    public int ShapeAt(int x, int y) => (uint)x < (uint)_size && (uint)y < (uint)_size ? _shapes[y * _size + x] : 0;

    /// <summary>Whether a square needs a bridge.</summary>
    public bool IsBridge(int x, int y) => _isBridge[y * _size + x];

    /// <summary>The squares on land before and behind each bridge.</summary>
    public IEnumerable<(Vector2 From, Vector2 To)> FindBridges()
    {
        for (var y = 0; y < _size; y++)
        {
            for (var x = 0; x < _size; x++)
            {
                foreach (var way in RoadShape.WaysOf(ShapeAt(x, y)).Where(static way => way < Ways / 2))
                {
                    var step = RoadShape.StepOf(way);
                    var (endX, endY) = (x + step.X, y + step.Y);
                    if (IsBridge(x, y) || !IsBridge(endX, endY))
                        continue;

                    while (IsBridge(endX, endY))
                        (endX, endY) = (endX + step.X, endY + step.Y);
                    yield return (new Vector2(x, y), new Vector2(endX, endY));
                }
            }
        }
    }

    /// <summary>Joins two cities by road, if there is a way.</summary>
    public void Build(City from, City to)
    {
        for (var state = Find(from, to); state >= 0 && _last[state] >= 0; state = _last[state])
        {
            var way = state % Ways;
            Lay(_last[state] / Ways, way);
            Lay(state / Ways, RoadShape.Opposite(way));
        }
    }

    private void Lay(int square, int way)
    {
        _shapes[square] |= (byte)RoadShape.BitOf(way);
        for (var i = 0; i < 25; i++)
        {
            var (x, y) = (square % _size + i % 5 - 2, square / _size + i / 5 - 2);
            _isBeside[Math.Clamp(y, 0, _size - 1) * _size + Math.Clamp(x, 0, _size - 1)] = true;
        }
    }

    /// <summary>The last state of the best way: a square, and the direction in which it is entered; -1 for none.</summary>
    private int Find(City from, City to)
    {
        _number++;
        var edge = new PriorityQueue<int, float>();
        var start = from.Y * _size + from.X;
        for (var way = 0; way < Ways; way++)
            Reach(start * Ways + way, -1, 0);

        while (edge.TryDequeue(out var state, out _))
        {
            var (square, way) = (state / Ways, state % Ways);
            var (x, y) = (square % _size, square / _size);
            if (x == to.X && y == to.Y)
                return state;

            // Bridges and the squares before them lead straight on.
            var turn = IsBridge(x, y) ? 0 : 1;
            for (var bend = -turn; bend <= turn; bend++)
            {
                var next = (way + bend + Ways) % Ways;
                var (stepX, stepY) = RoadShape.StepOf(next);
                if (CostOf(x, y, way, next, x + stepX, y + stepY, to) is { } cost)
                    Reach((square + stepY * _size + stepX) * Ways + next, state, _best[state] + cost + Bend * MathF.Abs(bend));
            }
        }

        return -1;

        void Reach(int state, int last, float cost)
        {
            if (_search[state] == _number && _best[state] <= cost)
                return;

            (_search[state], _best[state], _last[state]) = (_number, cost, last);
            var square = state / Ways;
            var left = Vector2.Distance(new Vector2(square % _size, square / _size), new Vector2(to.X, to.Y));
            edge.Enqueue(state, cost + left * 0.7f);
        }
    }

    /// <summary>What a step costs; none where no road can lead.</summary>
    private float? CostOf(int x, int y, int from, int way, int nextX, int nextY, City to)
    {
        if (nextX < 1 || nextY < 1 || nextX >= _size - 1 || nextY >= _size - 1)
            return null;

        var length = RoadShape.LengthOf(way);
        var cost = (_costs[x, y] + _costs[nextX, nextY]) / 2 * length;
        if ((ShapeAt(x, y) & RoadShape.BitOf(way)) != 0)
            return cost * Used;

        var isEnd = nextX == to.X && nextY == to.Y;
        if (_terrain.Waters[nextX, nextY] is Water.Sea or Water.Lake || IsCrossed(way, y, nextX))
            return null;

        // A square has room for a fork, but not for a crossing, and none on a bridge.
        var (here, ways) = (ShapeAt(x, y), BitOperations.PopCount((uint)ShapeAt(nextX, nextY)));
        var isNewHere = (here & RoadShape.BitOf(RoadShape.Opposite(from))) == 0;
        if (BitOperations.PopCount((uint)here) + (isNewHere ? 2 : 1) > MostWays && _last[(y * _size + x) * Ways + from] >= 0)
            return null;
        if (!isEnd && ways >= (IsBridge(nextX, nextY) ? 1 : MostWays))
            return null;
        return cost + (ways == 0 && _isBeside[nextY * _size + nextX] ? Beside : 0) + (IsBridge(nextX, nextY) ? Bridge * length : 0);
    }

    /// <summary>Whether a slanting step would cut another one, which leads from the square beside it the other way.</summary>
    private bool IsCrossed(int way, int y, int nextX) =>
        way % 2 != 0 && (ShapeAt(nextX, y) & RoadShape.BitOf(RoadShape.Mirrored(way))) != 0;

    private bool HasWater(int x, int y) => IsWater(x, y) || IsWater(x + 1, y) || IsWater(x, y + 1) || IsWater(x + 1, y + 1);

    private bool IsWater(int x, int y) => _terrain.Waters[x, y] != Water.None;
}
