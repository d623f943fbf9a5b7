namespace GameEngine.SceneNS;

/// <summary>
/// The shape of a cell on the ground, from its origin on: corners 0 to 5, and edge b between corner b and the one before it.
/// Seen from the neighbour it is the edge opposite.
/// </summary>
internal static class HexShape
{
    public const int Sides = 6;
    public const float Width = 5.25f;
    public const float Height = 4;

    public static readonly Vector2 Center = new(2.625f, 2);

    private static readonly Vector2[] s_corners =
        [new(4, 0), new(1.25f, 0), new(0, 2), new(1.25f, 4), new(4, 4), new(5.25f, 2)];

    /// <summary>Steps to the neighbours by edge, in even columns and in odd ones.</summary>
    private static readonly Vector2i[][] s_steps = [FindSteps(2), FindSteps(3)];

    /// <summary>The triangles of a hexagon whose vertices are its corners.</summary>
    public static readonly int[] Triangles = [1, 2, 3, 1, 3, 4, 1, 4, 0, 0, 4, 5];

    /// <param name="corner">From -6 on.</param>
    public static Vector2 Corner(int corner) => s_corners[(corner + Sides) % Sides];

    /// <summary>Whether the bit of an edge is set; they go round, from -1 to 6.</summary>
    public static bool Has(int edges, int edge) => (edges >> (edge + Sides) % Sides & 1) != 0;

    public static int Opposite(int edge) => (edge + 3) % Sides;

    /// <summary>The row and column from a cell of a column to its neighbours, by the edge between them.</summary>
    public static ReadOnlySpan<Vector2i> Steps(int col) => s_steps[col & 1];

    /// <summary>The low corner of the rectangle around a cell.</summary>
    public static Vector2 OriginOf(int row, int col)
    {
        const int size = GridSceneDefine.GRID_SIZE;
        var start = HexCoordinates.hex_center_pos;
        return new Vector2(start.X + size * col, start.Z + size * row + ((col & 1) == 0 ? size / 2 : 0));
    }

    /// <summary>The edges go round the other way than the neighbours.</summary>
    private static Vector2i[] FindSteps(int col) =>
        [.. HexNeighbors.GetDistRC(1, col, 1).Select(cell => new Vector2i(cell.x - 1, cell.y - col)).Reverse()];
}
