using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>
/// Finds paths for armies on the world map. A path is an array of RC indices from the start to the target. Main thread only.
/// </summary>
[LuaVisible]
public sealed partial class HexPathFinder
{
    /// <summary>Maximum cells to expand in a search.</summary>
    private const int MaxExpandedCells = 100_000;
    private const int MaxPathLength = 99_999;

    private static HexPathFinder? s_instance;

    private HexPathFinder() => ParseData();

    public static HexPathFinder instance => s_instance ??= new HexPathFinder();

    /// <summary>
    /// Finds the path with the fewest steps. Returns an empty array if there is none, and null if an army can't use the start or target.
    /// </summary>
    public int[]? SearchPath(PathType pathType, int sourcePointR, int sourcePointC, int targetPointR, int targetPointC)
    {
        if (sourcePointR == targetPointR && sourcePointC == targetPointC)
            return null;

        ParseData();
        switch (CheckCondition(pathType, sourcePointR, sourcePointC, targetPointR, targetPointC))
        {
            case CheckCode.PathTooLong:
                GameLogger.Error("Path Too Long");
                return null;
            case CheckCode.ToCantAttach:
                LogUnfitTarget(targetPointR, targetPointC);
                return null;
            case CheckCode.FromCantAttach:
                LogUnfitSource(sourcePointR, sourcePointC);
                return null;
        }

        var target = new Vector2i(targetPointR, targetPointC);
        var path = FindPath(new Vector2i(sourcePointR, sourcePointC), target, new UniformCosts(target), out var isLimitReached);
        if (path == null)
            LogFailure("", isLimitReached);
        return path ?? [];
    }

    public int[]? SearchPath(PathType pathType, Vector3i sourcePoint, Vector3i targetPoint)
    {
        var source = HexCoordinates.HexToRC(sourcePoint);
        var target = HexCoordinates.HexToRC(targetPoint);
        return SearchPath(pathType, source.x, source.y, target.x, target.y);
    }

    internal static CheckCode CheckCondition(PathType type, int sourceR, int sourceC, int targetR, int targetC)
    {
        if (!CanWalk(sourceR, sourceC))
            return CheckCode.FromCantAttach;
        if (!CanWalk(targetR, targetC))
            return CheckCode.ToCantAttach;
        return CheckLength(type, sourceR, sourceC, targetR, targetC);
    }

    /// <summary>The Euclidean distance between cube coordinates, which is greater than the number of steps.</summary>
    internal static int CalcPathLength(Vector3i a, Vector3i b) =>
        Numbers.Truncate(MathF.Sqrt(Vector3i.DistanceSquared(a, b)));

    internal static int CalcPathLength(int sourceR, int sourceC, int targetR, int targetC) =>
        CalcPathLength(HexCoordinates.RCToHex(sourceR, sourceC), HexCoordinates.RCToHex(targetR, targetC));

    private static CheckCode CheckLength(PathType type, int sourceR, int sourceC, int targetR, int targetC) =>
        type is PathType.March or PathType.Attack && CalcPathLength(sourceR, sourceC, targetR, targetC) > MaxPathLength
            ? CheckCode.PathTooLong
            : CheckCode.Success;

    private static void LogUnfitSource(int row, int col) => GameLogger.Error("source point cannot attach, ({0}, {1})", row, col);

    private static void LogUnfitTarget(int row, int col) => GameLogger.Error("target point cannot attach, ({0}, {1})", row, col);

    /// <param name="ends">The start and target as text, to be appended to the messages.</param>
    private static void LogFailure(string ends, bool isLimitReached, bool isQuiet = false)
    {
        if (isLimitReached)
            GameLogger.Error("超过搜索限制次数" + ends);
        if (!isQuiet)
            GameConsole.Error("搜索失败，没能搜到可达路径" + ends);
    }

    internal enum CheckCode
    {
        Success = 1,

        /// <summary>Armies can't use the start.</summary>
        FromCantAttach = 2,

        /// <summary>Armies can't use the target.</summary>
        ToCantAttach = 3,
        PathTooLong = 4,
    }

    /// <summary>Each step costs 1, and only the map itself blocks cells.</summary>
    private readonly struct UniformCosts(Vector2i target) : ICostModel
    {
        private readonly Vector3i _target = HexCoordinates.RCToHex(target.x, target.y);

        public int CostFrom(int row, int col) => 1;

        public bool CanEnter(int row, int col) => IsOpen(row, col);

        public int Heuristic(int side, int row, int col) => HexCoordinates.HexDistance(HexCoordinates.RCToHex(row, col), _target);
    }
}
