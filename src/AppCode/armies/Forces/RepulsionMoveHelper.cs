namespace GameEngine.CharaSLG;

/// <summary>
/// Prevents attacking armies from overlapping. Each army reserves a square, so other armies have to use adjacent ones. These squares
/// are larger than those of the ground.
/// </summary>
internal static class RepulsionMoveHelper
{
    /// <summary>Added to a square's value while an army stands there. A square with the value 0 is free.</summary>
    public const int STOP_RC_VALUE = 100;

    /// <summary>Added to the value of a square while an army is on its way there.</summary>
    public const int DEST_RC_VALUE = 100;

    private const float GridOrigin = -500;
    private const float SquareSize = 6;
    private const int SquaresPerRow = 1000;

    /// <summary>The offsets to adjacent squares, in the order of the search.</summary>
    private static readonly (int Row, int Column)[] s_neighborOffsets =
        [(-1, 1), (0, 1), (1, 1), (1, 0), (1, -1), (0, -1), (-1, -1), (-1, 0)];

    private static readonly Dictionary<int, int> s_reservationsBySquare = [];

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
        s_reservationsBySquare.Clear();
        ReservationRound++;
    }

    public static int RCToIndex(int r, int c) => c + r * SquaresPerRow;

    public static int GetRC(Vector3 pos) => RCToIndex((int)((pos.Z - GridOrigin) / SquareSize), (int)((pos.X - GridOrigin) / SquareSize));

    /// <summary>The center of a square.</summary>
    public static Vector3 GetRCPos(int index) =>
        new(GridOrigin + (index % SquaresPerRow + 0.5f) * SquareSize, 0, GridOrigin + (index / SquaresPerRow + 0.5f) * SquareSize);

    public static int GetRCValue(int index) => s_reservationsBySquare.GetValueOrDefault(index);

    public static void AddRCValue(int index, int value) => s_reservationsBySquare[index] = GetRCValue(index) + value;

    public static void DecRCValue(int index, int value)
    {
        if (s_reservationsBySquare.TryGetValue(index, out var current))
            s_reservationsBySquare[index] = current - value;
    }

    /// <summary>Returns the square if it is free, otherwise a free adjacent one, otherwise the one with the lowest value.</summary>
    /// <param name="uid">The army's ID, which determines where the search starts.</param>
    public static int GetMinRCUID(int index, long uid)
    {
        var (minValue, minIndex) = (GetRCValue(index), index);
        if (minValue == 0)
            return index;

        var first = (int)((ulong)uid % (ulong)s_neighborOffsets.Length);
        for (var i = 0; i < s_neighborOffsets.Length; i++)
        {
            var (row, column) = s_neighborOffsets[(first + i) % s_neighborOffsets.Length];
            if (CheckMinRCValue(index / SquaresPerRow + row, index % SquaresPerRow + column, ref minValue, ref minIndex))
                break;
        }

        return minIndex;
    }

    /// <summary>Like <see cref="GetMinRCUID"/>, but only searches in one direction.</summary>
    public static int GetMinRCDir(int index, Vector3 dir)
    {
        var (minValue, minIndex) = (GetRCValue(index), index);
        if (minValue == 0)
            return index;

        var (row, column) = (index / SquaresPerRow, index % SquaresPerRow);
        var sideColumn = dir.X >= 0 ? column + 1 : Math.Max(0, column - 1);
        var sideRow = dir.Y >= 0 ? row + 1 : Math.Max(0, row - 1);
        _ = CheckMinRCValue(row, sideColumn, ref minValue, ref minIndex)
            || CheckMinRCValue(sideRow, sideColumn, ref minValue, ref minIndex)
            || CheckMinRCValue(sideRow, column, ref minValue, ref minIndex);
        return minIndex;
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
