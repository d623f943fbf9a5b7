namespace GameEngine.SceneNS;

/// <summary>
/// The offsets from a cell to all cells within a range of distances. They are cached so that iterating over them doesn't allocate memory.
/// </summary>
internal static class RangeOffsets
{
    private static readonly Dictionary<(int Min, int Max, bool IsOdd), Vector2i[]> s_offsets = [];

    /// <summary>Returns the offsets in the order of <see cref="HexNeighbors.GetRangeRC"/>.</summary>
    /// <param name="col">The cell's column. Odd columns are shifted by half a cell.</param>
    public static Vector2i[] GetOffsets(int col, int minDistance, int maxDistance)
    {
        var isOdd = col % 2 != 0;
        if (!s_offsets.TryGetValue((minDistance, maxDistance, isOdd), out var offsets))
            s_offsets.Add((minDistance, maxDistance, isOdd), offsets = CreateOffsets(minDistance, maxDistance, isOdd));
        return offsets;
    }

    private static Vector2i[] CreateOffsets(int minDistance, int maxDistance, bool isOdd)
    {
        // Stay away from negative columns, which are shifted differently.
        var col = 2 * Math.Max(maxDistance, 0) + (isOdd ? 1 : 0);
        return [.. HexNeighbors.GetRangeRC(0, col, maxDistance, minDistance).Select(cell => new Vector2i(cell.x, cell.y - col))];
    }
}
