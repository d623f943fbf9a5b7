namespace GameEngine.SceneNS;

// The A* search, which works with any cost model.
public sealed partial class HexPathFinder
{
    private const int AllDirectionsMask = 63;

    /// <summary>The offsets to the neighbors by direction. They are copied, because scripts could change the original array.</summary>
    private static readonly Vector3i[] s_directions = [.. HexNeighbors.neighbours];

    /// <summary>
    /// The offsets to the neighbors as rows and columns, for the columns from -2 to 2. Other columns have the same offsets as one of these.
    /// </summary>
    private static readonly Vector2i[][] s_neighborOffsetsByColumn =
        [.. Enumerable.Range(-2, 5).Select(col => Array.ConvertAll(s_directions, direction => GetNeighborOffset(col, direction)))];

    private readonly HexCellPriorityQueue _frontier = new();

    private int[]? FindPath<TCosts>(Vector2i source, Vector2i target, TCosts costs, out bool isLimitReached)
        where TCosts : struct, ICostModel
    {
        var targetIndex = GridSceneDefine.GetDataIDByRC(target.x, target.y);
        _frontier.Clear();
        _frontier.Target_Cell = targetIndex;
        var start = _frontier.AddNode(source.x, source.y);
        _frontier[start].Weight = 0;
        _frontier.Enqueue(start);

        isLimitReached = false;
        for (var expanded = 1; _frontier.Count > 0; expanded++)
        {
            isLimitReached = expanded == MaxExpandedCells;
            if (isLimitReached)
                break;

            var index = _frontier.Dequeue();
            if (_frontier[index].RCIndex == targetIndex)
                return GetPathTo(index);
            ExpandNode(_frontier, index, ref costs);
        }

        return null;
    }

    private static void ExpandNode<TCosts>(HexCellPriorityQueue frontier, int nodeIndex, ref TCosts costs) where TCosts : struct, ICostModel
    {
        ref var node = ref frontier[nodeIndex];
        node.IsClosed = true;
        var (row, col) = (node.r, node.c);
        var offsets = s_neighborOffsetsByColumn[col switch { > 0 => 4 - (col & 1), 0 => 2, _ => col & 1 }];
        var weight = node.Weight + costs.GetStepCost(node.r, node.c);
        for (var directions = ~node.ExpandedDirectionMask & AllDirectionsMask; directions != 0; directions &= directions - 1)
        {
            var direction = BitOperations.TrailingZeroCount(directions);
            var bit = 1 << direction;
            var oppositeBit = (byte)((bit << 3 | bit >> 3) & AllDirectionsMask);
            var offset = offsets[direction];
            var rc = new Vector2i(row + offset.x, col + offset.y);

            // Skip cells outside these bounds, because their RC indices belong to other cells.
            if (rc.x < 0 || (uint)rc.y >= GridSceneDefine.RENDER_ID_TRANS)
                continue;

            var neighborIndex = frontier.GetCacheHexCell(GridSceneDefine.GetDataIDByRC(rc.x, rc.y));
            if (neighborIndex == HexCell.None)
            {
                // Calculate this before the check so that the CPU has work to do while it waits for the map data.
                var heuristic = costs.EstimateCost(direction, rc.x, rc.y);
                if (!costs.CanEnter(rc.x, rc.y))
                    continue;

                neighborIndex = frontier.AddNode(rc.x, rc.y);
                ref var added = ref frontier[neighborIndex];
                added.Weight = weight;
                added.PathFrom = nodeIndex;
                added.SearchHeuristic = heuristic;
                added.ExpandedDirectionMask = oppositeBit;
                frontier.Enqueue(neighborIndex);
                continue;
            }

            // CanEnter was already checked when the cell was first visited.
            ref var neighbor = ref frontier[neighborIndex];
            neighbor.ExpandedDirectionMask |= oppositeBit;
            if (neighbor.IsClosed || weight >= neighbor.Weight)
                continue;

            neighbor.PathFrom = nodeIndex;
            frontier.Change(neighborIndex, weight);
        }
    }

    private static Vector2i GetNeighborOffset(int col, Vector3i direction)
    {
        var cell = HexNeighbors.GetDirDistRC(0, col, direction, 1);
        return new Vector2i(cell.x, cell.y - col);
    }

    /// <summary>Returns the path from the start to a node.</summary>
    private int[] GetPathTo(int endNodeIndex)
    {
        var length = 0;
        for (var index = endNodeIndex; index != HexCell.None; index = _frontier[index].PathFrom)
            length++;

        var path = new int[length];
        for (var index = endNodeIndex; index != HexCell.None; index = _frontier[index].PathFrom)
            path[--length] = _frontier[index].RCIndex;
        return path;
    }

    /// <summary>The costs of a search. Implemented by structs so that the JIT compiler specializes the search for each of them.</summary>
    private interface ICostModel
    {
        /// <summary>Returns the cost of leaving a cell. Called once for each expanded cell.</summary>
        int GetStepCost(int row, int col);

        bool CanEnter(int row, int col);

        /// <summary>Returns the estimated cost from a cell to the target.</summary>
        int EstimateCost(int direction, int row, int col);
    }
}
