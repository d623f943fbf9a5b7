namespace GameEngine.CharaSLG;

/// <summary>
/// Keeps attacking armies from standing in each other: each takes a square of the ground, and the next one is sent to a
/// freer square beside it.
/// </summary>
internal static class RepulsionMoveHelper
{
    /// <summary>What an army adds to the square where it stands or goes.</summary>
    public const int STOP_RC_VALUE = 100;
    public const int DEST_RC_VALUE = 100;

    private const float GridStart = -500;
    private const float CellSize = 6;
    private const int CellsPerRow = 1000;

    /// <summary>The squares around one, row and column, in the order in which they are asked.</summary>
    private static readonly (int Row, int Column)[] s_neighbours = [(-1, 1), (0, 1), (1, 1), (1, 0), (1, -1), (0, -1), (-1, -1), (-1, 0)];

    private static readonly Dictionary<int, int> s_valuesByCell = [];

    /// <summary>Counts the switches: squares that armies took before the last one are no longer theirs.</summary>
    public static int Round { get; private set; }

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
        Round++;
    }

    public static int RCToIndex(int r, int c) => c + r * CellsPerRow;

    public static int GetRC(Vector3 pos) => RCToIndex((int)((pos.Z - GridStart) / CellSize), (int)((pos.X - GridStart) / CellSize));

    /// <summary>The middle of a square.</summary>
    public static Vector3 GetRCPos(int index) =>
        new(GridStart + (index % CellsPerRow + 0.5f) * CellSize, 0, GridStart + (index / CellsPerRow + 0.5f) * CellSize);

    public static int GetRCValue(int index) => s_valuesByCell.GetValueOrDefault(index);

    public static void AddRCValue(int index, int value) => s_valuesByCell[index] = GetRCValue(index) + value;

    public static void DecRCValue(int index, int value)
    {
        if (s_valuesByCell.TryGetValue(index, out var taken))
            s_valuesByCell[index] = taken - value;
    }

    /// <summary>The square itself when it is free, else a free one beside it, else the one that is taken least.</summary>
    /// <param name="uid">Decides where the search begins.</param>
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

    /// <summary>As <see cref="GetMinRCUID"/>, but only to one side.</summary>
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

    /// <summary>Remembers a square that is taken less; true for a free one.</summary>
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
