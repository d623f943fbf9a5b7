namespace GameEngine.CharaSLG;

/// <summary>
/// Prevents attacking armies from overlapping. Each army reserves a square of the ground, so other armies have to use adjacent squares.
/// </summary>
internal static class RepulsionMoveHelper
{
    /// <summary>Added to the value of a square when an army stops there or is on its way there.</summary>
    public const int STOP_RC_VALUE = 100;
    public const int DEST_RC_VALUE = 100;

    private const float GridOrigin = -500;
    private const float CellSize = 6;
    private const int CellsPerRow = 1000;

    /// <summary>The offsets to adjacent squares, in the order of the search.</summary>
    private static readonly (int Row, int Column)[] s_neighbours = [(-1, 1), (0, 1), (1, 1), (1, 0), (1, -1), (0, -1), (-1, -1), (-1, 0)];

    private static readonly Dictionary<int, int> s_valuesByCell = [];

    /// <summary>Incremented by each reset, which invalidates earlier reservations.</summary>
    public static int ReservationRound { get; private set; }

    public static bool enable_repulsion
    {
        get;
        set
        {
            field = value;
            ClearRCValue();
        }
    }

    public static void ClearRCValue()
    {
        s_valuesByCell.Clear();
        ReservationRound++;
    }

    public static int RCToIndex(int r, int c) => c + r * CellsPerRow;

    public static int GetRC(Vector3 pos) => RCToIndex((int)((pos.Z - GridOrigin) / CellSize), (int)((pos.X - GridOrigin) / CellSize));

    /// <summary>The center of a square.</summary>
    public static Vector3 GetRCPos(int index) =>
        new(GridOrigin + (index % CellsPerRow + 0.5f) * CellSize, 0, GridOrigin + (index / CellsPerRow + 0.5f) * CellSize);

    public static int GetRCValue(int index) => s_valuesByCell.GetValueOrDefault(index);

    public static void AddRCValue(int index, int value) => s_valuesByCell[index] = GetRCValue(index) + value;

    public static void DecRCValue(int index, int value)
    {
        if (s_valuesByCell.TryGetValue(index, out var taken))
            s_valuesByCell[index] = taken - value;
    }

    /// <summary>Returns the square if it is free, otherwise a free adjacent one, otherwise the one with the lowest value.</summary>
    /// <param name="uid">The army's id, which determines where the search starts.</param>
    public static int GetMinRCUID(int index, long uid)
    {
        var (least, found) = (GetRCValue(index), index);
        if (least == 0)
            return index;

        var first = (int)((ulong)uid % (ulong)s_neighbours.Length);
        for (var i = 0; i < s_neighbours.Length; i++)
        {
            var (row, column) = s_neighbours[(first + i) % s_neighbours.Length];
            if (CheckMinRCValue(index / CellsPerRow + row, index % CellsPerRow + column, ref least, ref found))
                break;
        }

        return found;
    }

    /// <summary>Like <see cref="GetMinRCUID"/>, but only searches in one direction.</summary>
    public static int GetMinRCDir(int index, Vector3 dir)
    {
        var (least, found) = (GetRCValue(index), index);
        if (least == 0)
            return index;

        var (row, column) = (index / CellsPerRow, index % CellsPerRow);
        var sideColumn = dir.X >= 0 ? column + 1 : Math.Max(0, column - 1);
        var sideRow = dir.Y >= 0 ? row + 1 : Math.Max(0, row - 1);
        _ = CheckMinRCValue(row, sideColumn, ref least, ref found)
            || CheckMinRCValue(sideRow, sideColumn, ref least, ref found)
            || CheckMinRCValue(sideRow, column, ref least, ref found);
        return found;
    }

    /// <summary>Selects a square if it is free or has a lower value than the selected one. Returns true if it is free.</summary>
    private static bool CheckMinRCValue(int r, int c, ref int min_value, ref int min_rc)
    {
        var index = RCToIndex(r, c);
        var value = GetRCValue(index);
        if (value != 0 && value >= min_value)
            return false;

        (min_value, min_rc) = (value, index);
        return value == 0;
    }
}
