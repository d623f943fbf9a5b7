namespace GameEngine.SceneNS;

// The A* search, which works with any cost model.
public sealed partial class HexPathFinder
{
    private const int AllSides = 63;

    /// <summary>The offsets to the neighbors by direction. They are copied, because scripts could change the original array.</summary>
    private static readonly Vector3i[] s_sides = [.. HexNeighbors.neighbours];

    /// <summary>
    /// The offsets to the neighbors as rows and columns, for the columns from -2 to 2. Other columns have the same offsets as one of these.
    /// </summary>
    private static readonly Vector2i[][] s_offsets =
        [.. Enumerable.Range(-2, 5).Select(col => Array.ConvertAll(s_sides, side => GetOffset(col, side)))];

    private readonly HexCellPriorityQueue _frontier = new();

    private int[]? FindPath<TCosts>(Vector2i source, Vector2i target, TCosts costs, out bool isLimitReached)
        where TCosts : struct, ICostModel
    {
        var targetIndex = GridSceneDefine.GetDataIDByRC(target.x, target.y);
        _frontier.Clear();
        _frontier.Target_Cell = targetIndex;
        var start = _frontier.AddCacheHexCell(source.x, source.y);
        _frontier[start].Weight = 0;
        _frontier.Enqueue(start);

        isLimitReached = false;
        for (var expanded = 1; _frontier.Count > 0; expanded++)
        {
            isLimitReached = expanded == MaxExpandedCells;
            if (isLimitReached)
                break;

            var cell = _frontier.Dequeue();
            if (_frontier[cell].RCIndex == targetIndex)
                return ToPath(cell);
            Expand(_frontier, cell, ref costs);
        }

        return null;
    }

    private static void Expand<TCosts>(HexCellPriorityQueue frontier, int cell, ref TCosts costs) where TCosts : struct, ICostModel
    {
        ref var node = ref frontier[cell];
        node.IsClosed = true;
        var (row, col) = (node.r, node.c);
        var offsets = s_offsets[col switch { > 0 => 4 - (col & 1), 0 => 2, _ => col & 1 }];
        var weight = node.Weight + costs.GetStepCost(node.r, node.c);
        for (var sides = ~node.SearchedSides & AllSides; sides != 0; sides &= sides - 1)
        {
            var side = 1 << BitOperations.TrailingZeroCount(sides);
            var oppositeSide = (byte)((side << 3 | side >> 3) & AllSides);
            var step = offsets[BitOperations.TrailingZeroCount(sides)];
            var rc = new Vector2i(row + step.x, col + step.y);

            // Skip cells outside these bounds, because their RC indices belong to other cells.
            if (rc.x < 0 || (uint)rc.y >= GridSceneDefine.RENDER_ID_TRANS)
                continue;

            var next = frontier.GetCacheHexCell(GridSceneDefine.GetDataIDByRC(rc.x, rc.y));
            if (next == HexCell.None)
            {
                // Calculate this before the check so that the CPU has work to do while it waits for the map data.
                var heuristic = costs.EstimateCost(BitOperations.TrailingZeroCount(sides), rc.x, rc.y);
                if (!costs.CanEnter(rc.x, rc.y))
                    continue;

                next = frontier.AddCacheHexCell(rc.x, rc.y);
                ref var reached = ref frontier[next];
                reached.Weight = weight;
                reached.PathFrom = cell;
                reached.SearchHeuristic = heuristic;
                reached.SearchedSides = oppositeSide;
                frontier.Enqueue(next);
                continue;
            }

            // CanEnter was already checked when the cell was first visited.
            ref var known = ref frontier[next];
            known.SearchedSides |= oppositeSide;
            if (known.IsClosed || weight >= known.Weight)
                continue;

            known.PathFrom = cell;
            frontier.Change(next, weight);
        }
    }

    private static Vector2i GetOffset(int col, Vector3i side)
    {
        var cell = HexNeighbors.GetDirDistRC(0, col, side, 1);
        return new Vector2i(cell.x, cell.y - col);
    }

    /// <summary>Returns the path from the start to a visited cell.</summary>
    private int[] ToPath(int end)
    {
        var length = 0;
        for (var cell = end; cell != HexCell.None; cell = _frontier[cell].PathFrom)
            length++;

        var path = new int[length];
        for (var cell = end; cell != HexCell.None; cell = _frontier[cell].PathFrom)
            path[--length] = _frontier[cell].RCIndex;
        return path;
    }

    /// <summary>The costs of a search. Implemented by structs so that the JIT compiler specializes the search for each of them.</summary>
    private interface ICostModel
    {
        /// <summary>Returns the cost of leaving a cell. Called once for each expanded cell.</summary>
        int GetStepCost(int row, int col);

        bool CanEnter(int row, int col);

        /// <summary>Returns the estimated cost from a cell to the target.</summary>
        int EstimateCost(int side, int row, int col);
    }
}
