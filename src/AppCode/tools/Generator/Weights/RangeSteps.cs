namespace GameEngine.SceneNS;

/// <summary>The steps from a cell to all within a range of distances. They are kept, so that walking them makes nothing.</summary>
internal static class RangeSteps
{
    private static readonly Dictionary<(int Min, int Max, bool IsOdd), Vector2i[]> s_steps = [];

    /// <summary>In the order of <see cref="HexNeighbors.GetRangeRC"/>.</summary>
    /// <param name="col">The cell's column: odd ones lie half a cell lower.</param>
    public static Vector2i[] From(int col, int min, int max)
    {
        var isOdd = col % 2 != 0;
        if (!s_steps.TryGetValue((min, max, isOdd), out var steps))
            s_steps.Add((min, max, isOdd), steps = Find(min, max, isOdd));
        return steps;
    }

    private static Vector2i[] Find(int min, int max, bool isOdd)
    {
        // Far enough from column 0, before which the columns are shifted otherwise.
        var col = 2 * Math.Max(max, 0) + (isOdd ? 1 : 0);
        return [.. HexNeighbors.GetRangeRC(0, col, max, min).Select(cell => new Vector2i(cell.x, cell.y - col))];
    }
}
