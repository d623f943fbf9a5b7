namespace GameEngine.SceneNS;

// The search that all kinds of ways share.
public sealed partial class HexPathFinder
{
    private const int AllSides = 63;

    /// <summary>The steps to the neighbours; opposite ones are three apart. Scripts can't change them here.</summary>
    private static readonly Vector3i[] s_sides = [.. HexNeighbors.neighbours];

    /// <summary>The same steps in rows and columns, for each kind of column from -2 to 2. Further columns are like those.</summary>
    private static readonly Vector2i[][] s_steps = [.. Enumerable.Range(-2, 5).Select(col => Array.ConvertAll(s_sides, side => StepFrom(col, side)))];

    private readonly HexCellPriorityQueue _frontier = new();

    /// <summary>What a kind of search knows of the cells. A struct, so that the compiler makes a loop for each kind.</summary>
    private interface ISteps
    {
        /// <summary>The cost of each step out of a cell. Called once for every cell that the search takes.</summary>
        int Leave(int row, int col);

        bool CanEnter(int row, int col);

        /// <summary>The cost that is left from a cell to the goal.</summary>
        int Estimate(int side, int row, int col);
    }

    private int[]? FindPath<TSteps>(Vector2i source, Vector2i target, TSteps steps, out bool isLimitReached)
        where TSteps : struct, ISteps
    {
        var targetIndex = GridSceneDefine.GetDataIDByRC(target.x, target.y);
        _frontier.Clear();
        _frontier.Target_Cell = targetIndex;
        var start = _frontier.AddCacheHexCell(source.x, source.y);
        _frontier[start].Weight = 0;
        _frontier.Enqueue(start);

        isLimitReached = false;
        for (var taken = 1; _frontier.Count > 0; taken++)
        {
            isLimitReached = taken == SearchLimit;
            if (isLimitReached)
                break;

            var cell = _frontier.Dequeue();
            if (_frontier[cell].RCIndex == targetIndex)
                return ToPath(cell);
            Expand(_frontier, cell, ref steps);
        }

        return null;
    }

    private static void Expand<TSteps>(HexCellPriorityQueue frontier, int cell, ref TSteps steps) where TSteps : struct, ISteps
    {
        ref var node = ref frontier[cell];
        node.HasSearched = true;
        var (row, col) = (node.r, node.c);
        var steps6 = s_steps[col switch { > 0 => 4 - (col & 1), 0 => 2, _ => col & 1 }];
        var weight = node.Weight + steps.Leave(node.r, node.c);
        for (var sides = ~node.SearchedSides & AllSides; sides != 0; sides &= sides - 1)
        {
            var side = 1 << BitOperations.TrailingZeroCount(sides);
            var sideFromThere = (byte)((side << 3 | side >> 3) & AllSides);
            var step = steps6[BitOperations.TrailingZeroCount(sides)];
            var rc = new Vector2i(row + step.x, col + step.y);

            // Cells beyond these edges share their RC index with others, far away.
            if (rc.x < 0 || (uint)rc.y >= GridSceneDefine.RENDER_ID_TRANS)
                continue;

            var next = frontier.GetCacheHexCell(GridSceneDefine.GetDataIDByRC(rc.x, rc.y));
            if (next == HexCell.None)
            {
                // Begun before it is known to be of use: the processor works it out while the map is slow to answer.
                var estimate = steps.Estimate(BitOperations.TrailingZeroCount(sides), rc.x, rc.y);
                if (!steps.CanEnter(rc.x, rc.y))
                    continue;

                next = frontier.AddCacheHexCell(rc.x, rc.y);
                ref var reached = ref frontier[next];
                reached.Weight = weight;
                reached.PathFrom = cell;
                reached.SearchHeuristic = estimate;
                reached.SearchedSides = sideFromThere;
                frontier.Enqueue(next);
                continue;
            }

            // A cell that was reached has passed the check already.
            ref var known = ref frontier[next];
            known.SearchedSides |= sideFromThere;
            if (known.HasSearched || weight >= known.Weight)
                continue;

            known.PathFrom = cell;
            frontier.Change(next, weight);
        }
    }

    private static Vector2i StepFrom(int col, Vector3i side)
    {
        var cell = HexNeighbors.GetDirDistRC(0, col, side, 1);
        return new Vector2i(cell.x, cell.y - col);
    }

    /// <summary>The way from the start to a cell that the search has reached.</summary>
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
}
