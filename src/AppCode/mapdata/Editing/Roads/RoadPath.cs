namespace GameEngine.SceneNS;

/// <summary>Finds the squares of a road between two points.</summary>
internal static class RoadPath
{
    /// <summary>
    /// Returns a straight line, or a staircase if the distances in rows and columns are equal. All other roads have one corner and follow
    /// the longer side first.
    /// </summary>
    public static IEnumerable<Vector2i> Between(Vector2i start, Vector2i end)
    {
        var (rows, cols) = (Math.Abs(end.x - start.x), Math.Abs(end.y - start.y));
        if (rows == cols)
            return CreateStaircase(start, end);
        if (rows == 0)
            return AlongRow(start.x, start.y, end.y);
        return rows > cols
            ? [.. AlongColumn(start.y, start.x, end.x), .. AlongRow(end.x, start.y, end.y)]
            : [.. AlongColumn(end.y, start.x, end.x), .. AlongRow(start.x, start.y, end.y)];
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

    private static IEnumerable<Vector2i> AlongRow(int row, int from, int to) => Range(from, to).Select(col => new Vector2i(row, col));

    private static IEnumerable<Vector2i> AlongColumn(int col, int from, int to) => Range(from, to).Select(row => new Vector2i(row, col));

    private static IEnumerable<int> Range(int from, int to) => Enumerable.Range(Math.Min(from, to), Math.Abs(to - from) + 1);
}
