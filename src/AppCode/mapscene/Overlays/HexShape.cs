namespace GameEngine.SceneNS;

/// <summary>
/// The shape of a cell on the ground. It has corners 0 to 5, and edge n connects corner n with the previous corner. Positions are
/// relative to the cell's origin.
/// </summary>
internal static class HexShape
{
    public const int SideCount = 6;
    public const float Width = 5.25f;
    public const float Height = 4;

    public static readonly Vector2 Center = new(2.625f, 2);

    /// <summary>The triangles of a hexagon whose vertices are its corners.</summary>
    public static readonly int[] Triangles = [1, 2, 3, 1, 3, 4, 1, 4, 0, 0, 4, 5];

    private static readonly Vector2[] s_corners =
        [new(4, 0), new(1.25f, 0), new(0, 2), new(1.25f, 4), new(4, 4), new(5.25f, 2)];

    /// <summary>The offsets in rows and columns from a cell to its neighbors, by edge: first for even, then for odd columns.</summary>
    private static readonly Vector2i[][] s_neighborOffsets = [FindNeighborOffsets(2), FindNeighborOffsets(3)];

    /// <param name="corner">The corner's number, which wraps around; the minimum is -6.</param>
    public static Vector2 GetCorner(int corner) => s_corners[(corner + SideCount) % SideCount];

    /// <summary>Whether the bit of an edge is set. Edge numbers wrap around; the minimum is -6.</summary>
    public static bool HasEdge(int edgeMask, int edge) => (edgeMask >> (edge + SideCount) % SideCount & 1) != 0;

    public static int GetOppositeEdge(int edge) => (edge + 3) % SideCount;

    /// <summary>Offsets in rows (x) and columns (y) from a cell in this column to its neighbors, by edge.</summary>
    public static ReadOnlySpan<Vector2i> GetNeighborOffsets(int col) => s_neighborOffsets[col & 1];

    /// <summary>Returns the corner of a cell's bounding rectangle with the lowest x and z, in world units.</summary>
    public static Vector2 GetOrigin(int row, int col)
    {
        const int size = GridSceneDefine.GRID_SIZE;
        var start = HexCoordinates.hex_center_pos;
        return new Vector2(start.X + size * col, start.Z + size * row + ((col & 1) == 0 ? size / 2 : 0));
    }

    /// <summary>Reverses the neighbors from <see cref="HexNeighbors"/>, because edges are numbered in the opposite direction.</summary>
    private static Vector2i[] FindNeighborOffsets(int col) =>
        [.. HexNeighbors.GetDistRC(1, col, 1).Select(cell => new Vector2i(cell.x - 1, cell.y - col)).Reverse()];
}
