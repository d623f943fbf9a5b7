namespace Artwork.Maps;

/// <summary>The directions of the roads on a map square, as bits.</summary>
/// <remarks>
/// The lowest four bits are defined by the map format: 1 leads to the next column, 2 to the previous column, 4 to the previous row, 8 to
/// the next row. The other bits lead to diagonal neighbors.
/// </remarks>
internal static class RoadShape
{
    public const int DirectionCount = 8;

    /// <summary>Added to the shape if the square has a bridge.</summary>
    public const int BridgeBit = 256;

    /// <summary>Where the roads of a square meet: slightly beside its center, at the center of a cell.</summary>
    public static readonly Vector2 MeetingPoint = new(0.65625f, 0.5f);

    /// <summary>The eight directions, counterclockwise from the next column.</summary>
    private static readonly (int X, int Y, int Bit)[] s_directions =
        [(1, 0, 1), (1, 1, 16), (0, 1, 8), (-1, 1, 32), (-1, 0, 2), (-1, -1, 128), (0, -1, 4), (1, -1, 64)];

    /// <summary>All shapes without sharp bends, including dead ends and junctions.</summary>
    public static IEnumerable<int> SmoothShapes => Enumerable.Range(1, 255).Where(static shape =>
    {
        int[] directions = [.. GetDirections(shape)];
        return directions.Length == 1
            || (directions.Length <= 3 && directions.All(direction => directions.Any(other => IsSmoothBend(direction, other))));
    });

    public static (int X, int Y) GetStep(int direction) => (s_directions[direction].X, s_directions[direction].Y);

    public static int GetBit(int direction) => s_directions[direction].Bit;

    public static int GetOpposite(int direction) => (direction + DirectionCount / 2) % DirectionCount;

    /// <summary>The direction mirrored left to right.</summary>
    public static int Mirror(int direction) => (DirectionCount + DirectionCount / 2 - direction) % DirectionCount;

    public static float GetStepLength(int direction) => direction % 2 == 0 ? 1 : 1.4142f;

    public static IEnumerable<int> GetDirections(int shape) =>
        Enumerable.Range(0, DirectionCount).Where(direction => (shape & GetBit(direction)) != 0);

    /// <summary>Whether two directions can form a road without a sharp bend.</summary>
    public static bool IsSmoothBend(int direction, int other) => (direction - other + DirectionCount) % DirectionCount is 3 or 4 or 5;
}
