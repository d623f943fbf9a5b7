namespace GameEngine.SceneNS;

/// <summary>
/// Finds cells around a cell. Directions are indices from 0 to 5 into <see cref="neighbours"/>. Results
/// may be outside the map. Main thread only.
/// </summary>
[LuaVisible]
public static partial class HexNeighbors
{
    /// <summary>Offsets to the six neighbors in cube coordinates, by direction.</summary>
    public static Vector3i[] neighbours =
        [new(1, -1, 0), new(0, -1, 1), new(-1, 0, 1), new(-1, 1, 0), new(0, 1, -1), new(1, 0, -1)];

    /// <summary>Offsets to the six neighbors, starting with direction 5.</summary>
    public static Vector3i[] neighbours2 =
        [new(1, 0, -1), new(1, -1, 0), new(0, -1, 1), new(-1, 0, 1), new(-1, 1, 0), new(0, 1, -1)];

    /// <summary>Offsets to the six cells at distance 2 that lie between two directions, followed by the six neighbors.</summary>
    public static Vector3i[] aco_neighbours =
    [
        new(1, -2, 1), new(2, -1, -1), new(-1, -1, 2), new(1, 1, -2), new(-2, 1, 1), new(-1, 2, -1),
        new(1, -1, 0), new(0, -1, 1), new(-1, 0, 1), new(-1, 1, 0), new(0, 1, -1), new(1, 0, -1),
    ];

    private const int Directions = 6;

    private static readonly Vector3i[] s_hexResults = new Vector3i[Directions];
    private static readonly Vector2i[] s_rcResults = new Vector2i[Directions];

    public static Vector2i GetNeighbourRC(Vector2i rc, int dir)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(dir);
        ArgumentOutOfRangeException.ThrowIfGreaterThanOrEqual(dir, Directions);
        return GetDirDistRC(rc.x, rc.y, neighbours[dir], 1);
    }

    /// <summary>Returns the direction from a cell to its neighbor; -1 if the cells aren't adjacent.</summary>
    public static int GetRCDir(int r1, int c1, int r2, int c2) => Array.IndexOf(neighbours, GetDirection(r1, c1, r2, c2));

    public static Vector3i GetDirection(Vector3i a, Vector3i b) => b - a;

    public static Vector3i GetDirection(int r1, int c1, int r2, int c2) =>
        HexCoordinates.RCToHex(r2, c2) - HexCoordinates.RCToHex(r1, c1);

    public static Vector3i GetDirection(int index1, int index2) =>
        HexCoordinates.IndexToHex(index2) - HexCoordinates.IndexToHex(index1);

    public static Vector3i GetDirDist(Vector3i start, Vector3i dir, int dist) => start + dir * dist;

    public static Vector2i GetDirDistRC(int row, int col, Vector3i dir, int dist) =>
        HexCoordinates.HexToRC(HexCoordinates.RCToHex(row, col) + dir * dist);

    /// <summary>Returns the cell at a distance in each direction. The array is reused by the next call.</summary>
    public static Vector3i[] GetDist(Vector3i start, int dist)
    {
        for (var i = 0; i < Directions; i++)
            s_hexResults[i] = start + neighbours[i] * dist;
        return s_hexResults;
    }

    /// <summary>Returns the cell at a distance in each direction. The array is reused by the next call.</summary>
    public static Vector2i[] GetDistRC(int row, int col, int dist)
    {
        var cells = GetDist(HexCoordinates.RCToHex(row, col), dist);
        for (var i = 0; i < Directions; i++)
            s_rcResults[i] = HexCoordinates.HexToRC(cells[i]);
        return s_rcResults;
    }

    /// <summary>Like <see cref="GetDistRC"/>, but returns a new array.</summary>
    public static Vector2i[] GetDistRCEditor(int row, int col, int dist, out Vector2i[] cells) =>
        cells = [.. GetDistRC(row, col, dist)];

    public static Vector3i[] GetACONeighbors(Vector3i hex)
    {
        var cells = new Vector3i[aco_neighbours.Length];
        for (var i = 0; i < cells.Length; i++)
            cells[i] = hex + aco_neighbours[i];
        return cells;
    }

    /// <summary>Whether an offset leads to one of the six cells at distance 2 that lie between two directions.</summary>
    public static bool CheckIsACONeighbors(Vector3i dir) => Array.IndexOf(aco_neighbours, dir, 0, Directions) >= 0;

    public static bool IsInScene(Vector2i rc) =>
        rc.x >= 0 && rc.y >= 0 && rc.x < GridSceneDefine.SCENE_WH_SIZE && rc.y < GridSceneDefine.SCENE_WH_SIZE;
}
