namespace GameEngine.SceneNS;

/// <summary>
/// Converts between row and column, RC index, cube coordinates and the world position of a cell's center. In the world, X increases with
/// the column and Z with the row. Odd columns are shifted by half a cell toward lower Z.
/// </summary>
[LuaVisible]
public static class HexCoordinates
{
    // World position of the center of cell (0, 0).
    private const float FirstCellCenterX = 2.625f;
    private const float FirstCellCenterZ = 4;

    /// <summary>The distance between adjacent columns, in world units.</summary>
    private const float ColumnStep = 4;

    /// <summary>Half the distance between adjacent rows, in world units.</summary>
    private const float HalfRowStep = 2;

    /// <summary>The world position of the hex grid's origin. The ground's squares and the map editor's grid don't move with it.</summary>
    public static Vector3 hex_center_pos;

    public static Vector3i RCToHex(int row, int col)
    {
        var shifted = row + col / 2;
        return new Vector3i(col, -shifted, shifted - col);
    }

    public static Vector2i HexToRC(Vector3i hex) => new(-hex.y - hex.x / 2, hex.x);

    /// <summary>Converts axial coordinates to cube coordinates.</summary>
    public static Vector3i HexNew(int r, int c) => new(c, -r - c, r);

    public static int HexToRCIndex(Vector3i hex)
    {
        var cell = HexToRC(hex);
        return GridSceneDefine.GetDataIDByRC(cell.x, cell.y);
    }

    public static Vector2i HexAdd(Vector2i a, Vector2i b) => HexToRC(RCToHex(a.x, a.y) + RCToHex(b.x, b.y));

    public static Vector2i HexSub(Vector2i a, Vector2i b) => HexToRC(RCToHex(a.x, a.y) - RCToHex(b.x, b.y));

    /// <summary>Returns the number of steps between two cells.</summary>
    public static int HexDistance(Vector3i a, Vector3i b)
    {
        var offset = b - a;
        return Math.Max(Math.Max(Math.Abs(offset.x), Math.Abs(offset.y)), Math.Abs(offset.z));
    }

    public static int HexDistance(int r1, int c1, int r2, int c2) => HexDistance(RCToHex(r1, c1), RCToHex(r2, c2));

    public static int HexDistanceByRCIndex(int index1, int index2) => HexDistance(IndexToHex(index1), IndexToHex(index2));

    /// <summary>Returns the same as <see cref="HexDistance(Vector3i, Vector3i)"/> for valid cube coordinates, whose sum is 0.</summary>
    public static int HexTotalDistance(Vector3i a, Vector3i b)
    {
        var offset = b - a;
        return (Math.Abs(offset.x) + Math.Abs(offset.y) + Math.Abs(offset.z)) / 2;
    }

    public static int HexTotalDistance(int r1, int c1, int r2, int c2) =>
        HexTotalDistance(RCToHex(r1, c1), RCToHex(r2, c2));

    public static int HexTotalDistanceByRCIndex(int index1, int index2) =>
        HexTotalDistance(IndexToHex(index1), IndexToHex(index2));

    public static Vector3 HexToWorld(Vector3i hex) => new(
        hex_center_pos.X + (ColumnStep * hex.x + FirstCellCenterX),
        hex_center_pos.Y,
        hex_center_pos.Z + (HalfRowStep * (hex.z - hex.y) + FirstCellCenterZ));

    public static Vector3 RCToWorld(int row, int col) => HexToWorld(RCToHex(row, col));

    public static Vector3 RCIndexToWorld(int rc_index) => HexToWorld(IndexToHex(rc_index));

    /// <summary>Returns the cell whose rectangle of 4 by 4 world units contains the point.</summary>
    public static Vector2i WorldToRC(float x, float z)
    {
        var col = DeterministicMath.Truncate((x - FirstCellCenterX + ColumnStep / 2 - hex_center_pos.X) / ColumnStep);
        var shift = col % 2 == 0 ? HalfRowStep : 0;
        return new Vector2i(DeterministicMath.Truncate((z - shift - hex_center_pos.Z) / (2 * HalfRowStep)), col);
    }

    public static Vector3i WorldToHex(float x, float z)
    {
        var cell = WorldToRC(x, z);
        return RCToHex(cell.x, cell.y);
    }

    /// <summary>Returns the center of the cell at a point.</summary>
    public static Vector3 GetRCCenterAtPos(float x, float z) => HexToWorld(WorldToHex(x, z));

    public static double WorldDistance(int r1, int c1, int r2, int c2) => WorldDistance(RCToHex(r1, c1), RCToHex(r2, c2));

    public static double WorldDistance(Vector3i a, Vector3i b) => Length(HexToWorld(b) - HexToWorld(a));

    /// <summary>Returns the position of a ground square, which is its corner with the lowest X and Z.</summary>
    public static Vector3 RenderRCToWorld(int r, int c) => new(c * GridSceneDefine.GRID_SIZE, 0, r * GridSceneDefine.GRID_SIZE);

    public static Vector2i WorldToRenderRC(Vector3 position) => new(
        DeterministicMath.Truncate(position.Z / GridSceneDefine.GRID_SIZE),
        DeterministicMath.Truncate(position.X / GridSceneDefine.GRID_SIZE));

    /// <summary>Returns the rectangle of cells that covers a ground square, row by row.</summary>
    /// <param name="fix_size">How far to move each side of the square inward, in world units.</param>
    /// <param name="fix_pos">The offset of the square in both X and Z, in world units.</param>
    public static Vector2i[] RenderRCToHexRC(int r, int c, float fix_size, float fix_pos)
    {
        var left = c * GridSceneDefine.GRID_SIZE + fix_pos + fix_size;
        var right = (c + 1) * GridSceneDefine.GRID_SIZE + fix_pos - fix_size;
        var low = r * GridSceneDefine.GRID_SIZE + fix_pos + fix_size;
        var high = (r + 1) * GridSceneDefine.GRID_SIZE + fix_pos - fix_size;
        var lowLeft = WorldToRC(left, low);
        var lowRight = WorldToRC(right, low);
        var highLeft = WorldToRC(left, high);
        var highRight = WorldToRC(right, high);

        var firstRow = Math.Min(lowLeft.x, lowRight.x);
        var firstCol = Math.Min(lowLeft.y, highLeft.y);
        var rows = Math.Max(highLeft.x, highRight.x) - firstRow + 1;
        var cols = Math.Max(lowRight.y, highRight.y) - firstCol + 1;
        if (rows <= 0 || cols <= 0)
            return [];

        var count = (long)rows * cols;
        ArgumentOutOfRangeException.ThrowIfGreaterThan(count, GridSceneDefine.MaxCellCount);
        var cells = new Vector2i[count];
        for (var i = 0; i < cells.Length; i++)
            cells[i] = new Vector2i(firstRow + i / cols, firstCol + i % cols);
        return cells;
    }

    /// <summary>Returns the cell at a point in the map editor's grid, whose cells are half as large.</summary>
    public static Vector2i WorldToEditorRC(Vector3 position)
    {
        var col = DeterministicMath.Truncate((position.X - FirstCellCenterX / 2 + 1) * 0.5f);
        var shift = col % 2 == 0 ? 1 : 0;
        return new Vector2i(DeterministicMath.Truncate((position.Z - shift) * 0.5f), col);
    }

    public static Vector3 EditorRCToWorld(int r, int c)
    {
        var hex = RCToHex(r, c);
        return new Vector3(
            ColumnStep / 2 * hex.x + FirstCellCenterX,
            0,
            HalfRowStep / 2 * (hex.z - hex.y) + FirstCellCenterZ / 2);
    }

    internal static Vector3i IndexToHex(int rc_index)
    {
        GridSceneDefine.GetRC(rc_index, out var row, out var col);
        return RCToHex(row, col);
    }

    /// <summary>Implemented here because <see cref="Vector3.Length"/> may round differently on other processors.</summary>
    private static float Length(Vector3 v) => MathF.Sqrt(v.X * v.X + v.Y * v.Y + v.Z * v.Z);
}
