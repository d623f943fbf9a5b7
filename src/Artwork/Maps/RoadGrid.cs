namespace Artwork.Maps;

/// <summary>Builds the roads between cities on the map squares.</summary>
/// <remarks>
/// Roads have no sharp bends and cross rivers in a straight line. New roads join existing ones instead of running beside them.
/// </remarks>
internal sealed class RoadGrid
{
    private const int DirectionCount = RoadShape.DirectionCount;

    /// <summary>The cost factor for reusing an existing road, and the extra cost for running right beside one.</summary>
    private const float ReuseCostFactor = 0.3f;
    private const float ParallelCost = 6;

    /// <summary>The extra cost of a bridge per square. Keeps roads from following a river on the water.</summary>
    private const float BridgeCost = 2;

    private const float BendCost = 1.5f;

    private const int MaxRoadsPerSquare = 3;

    private readonly int _size;
    private readonly Terrain _terrain;
    private readonly FloatGrid _stepCosts;
    private readonly byte[] _shapes;

    /// <summary>Whether there is a road within two squares.</summary>
    private readonly bool[] _isNearRoad;

    private readonly bool[] _isBridge;

    /// <summary>
    /// The lowest cost so far for entering a square in each direction. It is only valid if _searchIds holds the current search.
    /// </summary>
    private readonly float[] _bestCosts;
    private readonly int[] _previousStates;
    private readonly int[] _searchIds;
    private int _searchId;

    public RoadGrid(Terrain terrain, FloatGrid stepCosts)
    {
        (_size, _terrain, _stepCosts) = (terrain.Size, terrain, stepCosts);
        _shapes = new byte[_size * _size];
        _isNearRoad = new bool[_shapes.Length];
        _isBridge = [.. Enumerable.Range(0, _shapes.Length).Select(i => HasWater(i % _size, i / _size))];
        _bestCosts = new float[_shapes.Length * DirectionCount];
        _previousStates = new int[_bestCosts.Length];
        _searchIds = new int[_bestCosts.Length];
    }

    /// <summary>The directions of the roads on a square, as bits of a <see cref="RoadShape"/>.</summary>
    public int GetShape(int x, int y) => (uint)x < (uint)_size && (uint)y < (uint)_size ? _shapes[y * _size + x] : 0;

    public bool IsBridge(int x, int y) => _isBridge[y * _size + x];

    /// <summary>Returns the squares on land at both ends of each bridge.</summary>
    public IEnumerable<(Vector2 From, Vector2 To)> FindBridges()
    {
        for (var y = 0; y < _size; y++)
        {
            for (var x = 0; x < _size; x++)
            {
                foreach (var direction in RoadShape.GetDirections(GetShape(x, y)).Where(static direction => direction < DirectionCount / 2))
                {
                    var step = RoadShape.GetStep(direction);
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

    /// <summary>Connects two cities with a road, if there is a path.</summary>
    public void BuildRoad(City from, City to)
    {
        for (var state = FindPathEndState(from, to); state >= 0 && _previousStates[state] >= 0; state = _previousStates[state])
        {
            var direction = state % DirectionCount;
            AddDirection(_previousStates[state] / DirectionCount, direction);
            AddDirection(state / DirectionCount, RoadShape.GetOpposite(direction));
        }
    }

    private void AddDirection(int square, int direction)
    {
        _shapes[square] |= (byte)RoadShape.GetBit(direction);
        for (var i = 0; i < 25; i++)
        {
            var (x, y) = (square % _size + i % 5 - 2, square / _size + i / 5 - 2);
            _isNearRoad[Math.Clamp(y, 0, _size - 1) * _size + Math.Clamp(x, 0, _size - 1)] = true;
        }
    }

    /// <summary>
    /// Returns the last state of the cheapest path, or -1 if there is none. A state is a square and the direction in which it is entered.
    /// </summary>
    private int FindPathEndState(City from, City to)
    {
        _searchId++;
        var frontier = new PriorityQueue<int, float>();
        var start = from.Y * _size + from.X;
        for (var direction = 0; direction < DirectionCount; direction++)
            Visit(start * DirectionCount + direction, -1, 0);

        while (frontier.TryDequeue(out var state, out _))
        {
            var (square, direction) = (state / DirectionCount, state % DirectionCount);
            var (x, y) = (square % _size, square / _size);
            if (x == to.X && y == to.Y)
                return state;

            // A road can't bend on a bridge.
            var maxBend = IsBridge(x, y) ? 0 : 1;
            for (var bend = -maxBend; bend <= maxBend; bend++)
            {
                var next = (direction + bend + DirectionCount) % DirectionCount;
                var (stepX, stepY) = RoadShape.GetStep(next);
                if (GetStepCost(x, y, direction, next, x + stepX, y + stepY, to) is { } cost)
                    Visit((square + stepY * _size + stepX) * DirectionCount + next, state,
                        _bestCosts[state] + cost + BendCost * MathF.Abs(bend));
            }
        }

        return -1;

        void Visit(int state, int last, float cost)
        {
            if (_searchIds[state] == _searchId && _bestCosts[state] <= cost)
                return;

            (_searchIds[state], _bestCosts[state], _previousStates[state]) = (_searchId, cost, last);
            var square = state / DirectionCount;
            var remaining = Vector2.Distance(new Vector2(square % _size, square / _size), new Vector2(to.X, to.Y));
            frontier.Enqueue(state, cost + remaining * 0.7f);
        }
    }

    /// <summary>The cost of a step, or null if no road can be built there.</summary>
    private float? GetStepCost(int x, int y, int lastDirection, int direction, int nextX, int nextY, City destination)
    {
        if (nextX < 1 || nextY < 1 || nextX >= _size - 1 || nextY >= _size - 1)
            return null;

        var length = RoadShape.GetStepLength(direction);
        var cost = (_stepCosts[x, y] + _stepCosts[nextX, nextY]) / 2 * length;
        if ((GetShape(x, y) & RoadShape.GetBit(direction)) != 0)
            return cost * ReuseCostFactor;

        var isEnd = nextX == destination.X && nextY == destination.Y;
        if (_terrain.Waters[nextX, nextY] is Water.Sea or Water.Lake || CrossesDiagonalRoad(direction, y, nextX))
            return null;

        // A square can hold a junction of three roads, but not a crossing. A bridge can hold neither.
        var (here, roadCount) = (GetShape(x, y), BitOperations.PopCount((uint)GetShape(nextX, nextY)));
        var isNewHere = (here & RoadShape.GetBit(RoadShape.GetOpposite(lastDirection))) == 0;
        if (BitOperations.PopCount((uint)here) + (isNewHere ? 2 : 1) > MaxRoadsPerSquare
            && _previousStates[(y * _size + x) * DirectionCount + lastDirection] >= 0)
        {
            return null;
        }

        if (!isEnd && roadCount >= (IsBridge(nextX, nextY) ? 1 : MaxRoadsPerSquare))
            return null;
        return cost + (roadCount == 0 && _isNearRoad[nextY * _size + nextX] ? ParallelCost : 0)
            + (IsBridge(nextX, nextY) ? BridgeCost * length : 0);
    }

    /// <summary>Whether a diagonal step would cross another diagonal road.</summary>
    private bool CrossesDiagonalRoad(int direction, int y, int nextX) =>
        direction % 2 != 0 && (GetShape(nextX, y) & RoadShape.GetBit(RoadShape.Mirror(direction))) != 0;

    private bool HasWater(int x, int y) => IsWater(x, y) || IsWater(x + 1, y) || IsWater(x, y + 1) || IsWater(x + 1, y + 1);

    private bool IsWater(int x, int y) => _terrain.Waters[x, y] != Water.None;
}
