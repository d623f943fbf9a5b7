namespace GameEngine.SceneNS;

/// <summary>Finds the squares of a road between two points.</summary>
internal static class RoadPath
{
    /// <summary>
    /// Returns a straight line, or a staircase if the distances in rows and columns are equal. All other roads have one corner and follow
    /// the longer side first.
    /// </summary>
    public static IEnumerable<Vector2i> FindSquares(Vector2i start, Vector2i end)
    {
        var (rows, cols) = (Math.Abs(end.x - start.x), Math.Abs(end.y - start.y));
        if (rows == cols)
            return CreateStaircase(start, end);
        if (rows == 0)
            return GetSquaresInRow(start.x, start.y, end.y);
        return rows > cols
            ? [.. GetSquaresInColumn(start.y, start.x, end.x), .. GetSquaresInRow(end.x, start.y, end.y)]
            : [.. GetSquaresInColumn(end.y, start.x, end.x), .. GetSquaresInRow(start.x, start.y, end.y)];
    }

    private static IEnumerable<Vector2i> CreateStaircase(Vector2i start, Vector2i end)
    {
        var (row, col) = (start.x, start.y);
        yield return start;
        while (row != end.x)
        {
            row += Math.Sign(end.x - start.x);
            yield return new Vector2i(row, col);
            col += Math.Sign(end.y - start.y);
            yield return new Vector2i(row, col);
        }
    }

    private static IEnumerable<Vector2i> GetSquaresInRow(int row, int startCol, int endCol) =>
        CreateInclusiveRange(startCol, endCol).Select(col => new Vector2i(row, col));

    private static IEnumerable<Vector2i> GetSquaresInColumn(int col, int startRow, int endRow) =>
        CreateInclusiveRange(startRow, endRow).Select(row => new Vector2i(row, col));

    private static IEnumerable<int> CreateInclusiveRange(int from, int to) => Enumerable.Range(Math.Min(from, to), Math.Abs(to - from) + 1);
}
