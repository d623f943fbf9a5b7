namespace GameEngine.SceneNS;

/// <summary>
/// Converts between row and column, RC index, cube coordinates and the world position of a cell's center. In the world, X increases with
/// the column and Z with the row. Odd columns are shifted by half a cell toward lower Z.
/// </summary>
[LuaVisible]
public static partial class HexCoordinates
{
    /// <summary>The world position of the hex grid's origin. The render grid and the editor grid don't move with it.</summary>
    public static Vector3 hex_center_pos;

    /// <summary>World position of the center of cell (0, 0).</summary>
    private const float FirstCenterX = 2.625f;
    private const float FirstCenterZ = 4;

    /// <summary>The distance between adjacent columns, and half the distance between adjacent rows, in world units.</summary>
    private const float ColumnStep = 4;
    private const float HalfRowStep = 2;

    public static Vector3i RCToHex(int row, int col)
    {
        var shifted = row + col / 2;
        return new Vector3i(col, -shifted, shifted - col);
    }

    public static Vector2i HexToRC(Vector3i hex) => new(-hex.y - hex.x / 2, hex.x);

    /// <summary>Creates an offset in cube coordinates from rows and columns, without the shift of odd columns.</summary>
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
        var step = b - a;
        return Math.Max(Math.Max(Math.Abs(step.x), Math.Abs(step.y)), Math.Abs(step.z));
    }

    public static int HexDistance(int r1, int c1, int r2, int c2) => HexDistance(RCToHex(r1, c1), RCToHex(r2, c2));

    public static int HexDistanceByRCIndex(int index1, int index2) => HexDistance(IndexToHex(index1), IndexToHex(index2));

    public static int HexTotalDistance(Vector3i a, Vector3i b)
    {
        var step = b - a;
        return (Math.Abs(step.x) + Math.Abs(step.y) + Math.Abs(step.z)) / 2;
    }

    public static int HexTotalDistance(int r1, int c1, int r2, int c2) =>
        HexTotalDistance(RCToHex(r1, c1), RCToHex(r2, c2));

    public static int HexTotalDistanceByRCIndex(int index1, int index2) =>
        HexTotalDistance(IndexToHex(index1), IndexToHex(index2));

    internal static Vector3i IndexToHex(int rc_index)
    {
        GridSceneDefine.GetRC(rc_index, out var row, out var col);
        return RCToHex(row, col);
    }
}
