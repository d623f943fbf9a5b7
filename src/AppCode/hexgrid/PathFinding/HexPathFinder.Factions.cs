using System.Runtime.Intrinsics;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Finds paths for a faction. They depend on the weights of the cells, and prefer the straight line
// and cells that the faction has used before.
public sealed partial class HexPathFinder
{
    /// <summary>Armies only block the path until more cells than this are expanded, since those farther away will have moved on.</summary>
    private const int ArmyCheckCellLimit = 9;

    /// <summary>The cells that the target of an attack occupies. Their weights are ignored.</summary>
    private readonly HashSet<int> _weightlessCells = [];

    /// <summary>The heuristics of the last expanded cell's neighbors, by direction.</summary>
    private readonly int[] _neighborHeuristics = new int[Vector256<int>.Count];

    /// <summary>
    /// Finds a cheap path for an army of a faction. Returns null if there is none, or if the army can't use the start or target.
    /// </summary>
    /// <param name="no_print">Whether to suppress the message that no path was found.</param>
    public int[]? SearchPath_ACO(
        PathType pathType, double faction_id,
        int sourcePointR, int sourcePointC, int targetPointR, int targetPointC, bool no_print = false)
    {
        if (sourcePointR == targetPointR && sourcePointC == targetPointC)
            return null;

        var source = new Vector2i(sourcePointR, sourcePointC);
        var target = new Vector2i(targetPointR, targetPointC);
        if (pathType == PathType.Attack)
            IgnoreWeightsAt(ToRCIndex(target));

        try
        {
            switch (CheckCondition_ACO(pathType, faction_id, sourcePointR, sourcePointC, targetPointR, targetPointC))
            {
                case CheckCode.PathTooLong:
                    GameLogger.Error("Path Too long");
                    return null;
                case CheckCode.ToCantAttach:
                    return null;
                case CheckCode.FromCantAttach:
                    LogInvalidSource(sourcePointR, sourcePointC);
                    return null;
            }

            var path = FindFactionPath(faction_id, source, target, false, out var isLimitReached);
            if (path == null)
                LogSearchFailure($"，起点：{ToRCIndex(source)}，终点：{ToRCIndex(target)}", isLimitReached, no_print);
            return path;
        }
        finally
        {
            _weightlessCells.Clear();
        }
    }

    internal bool CanWalk(int r, int c, double faction_id, CheckCanWalkType check_walk_type)
    {
        ParseData();
        return CanFactionEnter(faction_id, r, c, check_walk_type);
    }

    internal bool CanWalk(Vector3i hex, double faction_id, CheckCanWalkType check_walk_type)
    {
        var cell = HexCoordinates.HexToRC(hex);
        return CanWalk(cell.x, cell.y, faction_id, check_walk_type);
    }

    internal CheckCode CheckCondition_ACO(PathType type, double faction_id, int sourceR, int sourceC, int targetR, int targetC)
    {
        if (!CanWalk(sourceR, sourceC))
            return CheckCode.FromCantAttach;

        var isTargetOpen = type switch
        {
            PathType.WithDraw => CanWalk(targetR, targetC, faction_id, CheckCanWalkType.Static),
            PathType.March => CanWalk(targetR, targetC, faction_id, CheckCanWalkType.StaticDynamic),
            _ => CanWalk(targetR, targetC),
        };
        return isTargetOpen ? CheckPathLength(type, sourceR, sourceC, targetR, targetC) : CheckCode.ToCantAttach;
    }

    private bool CanFactionEnter(double factionId, int row, int col, CheckCanWalkType type)
    {
        if (!IsCellOpen(row, col))
            return false;

        var cell = GridSceneDefine.GetDataIDByRC(row, col);
        if (_weightlessCells.Count > 0 && _weightlessCells.Contains(cell))
            return true;

        return type switch
        {
            CheckCanWalkType.Static => IsPassable(HexGridWeightMgr.GetHexGridStaticWeight(cell, factionId)),
            CheckCanWalkType.StaticDynamic => IsPassable(HexGridWeightMgr.GetHexGridWeight(cell, factionId)),
            CheckCanWalkType.Dynamic => IsPassable(HexGridWeightMgr.GetHexGridDynamicWeight(cell, factionId)),
            CheckCanWalkType.All => IsPassable(HexGridWeightMgr.GetHexGridWeight(cell, factionId)) && IsFreeOrTarget(cell, factionId),
            CheckCanWalkType.Predetermine => IsFreeOrTarget(cell, factionId),
            _ => true,
        };
    }

    private static bool IsPassable(int weight) => weight < HexGridWeightMgr.CANT_WALK_WEIGHT;

    /// <summary>Whether the cell is the search's target, or no army that blocks the faction is about to enter it.</summary>
    private bool IsFreeOrTarget(int cell, double factionId) =>
        _frontier.Target_Cell == cell || HexGridWeightMgr.GetHexGridPredetermineCanWalk(cell, factionId);

    private static int ToRCIndex(Vector2i cell) => GridSceneDefine.GetDataIDByRC(cell.x, cell.y);

    private void IgnoreWeightsAt(int targetCell)
    {
        _weightlessCells.UnionWith(HexGridWeightMgr.instance.GetAllLinkRC_Static(targetCell) ?? []);
        _weightlessCells.UnionWith(HexGridWeightMgr.instance.GetAllLinkRC_Dynamic(targetCell) ?? []);
    }

    private int[]? FindFactionPath(double factionId, Vector2i source, Vector2i target, bool ignoreArmies, out bool isLimitReached)
    {
        var path = FindPath(source, target, new FactionCosts(this, factionId, source, target, ignoreArmies), out isLimitReached);
        if (path != null)
            AddRCConcentrations(factionId, path);
        return path;
    }

    /// <summary>The weights that decide whether a faction can enter a cell.</summary>
    internal enum CheckCanWalkType
    {
        All = 1,
        Static = 2,
        Dynamic = 3,
        Predetermine = 4,
        StaticDynamic = 5,
    }

    /// <summary>The cost of a step depends on the weight of the cell that the army leaves.</summary>
    private struct FactionCosts(HexPathFinder finder, double factionId, Vector2i source, Vector2i target, bool ignoreArmies) : ICostModel
    {
        private const int WeightPerCost = 10;

        private readonly (int X, int Z) _target = GetPosition(target.x, target.y);
        private readonly float _sourceToTargetX = GetPosition(target.x, target.y).X - GetPosition(source.x, source.y).X;
        private readonly float _sourceToTargetZ = GetPosition(target.x, target.y).Z - GetPosition(source.x, source.y).Z;
        private readonly int _distance = GetDistance(source, target);

        /// <summary>
        /// Slightly less than 1 divided by the distance, so a truncated product is either exact or too small by one.
        /// </summary>
        private readonly float _inverseDistance = 0.9999995f / GetDistance(source, target);

        private readonly Dictionary<int, int>? _concentrations = finder.FindConcentrations(factionId);
        private readonly int[] _neighborHeuristics = finder._neighborHeuristics;
        private int _expandedCellCount;

        public int GetStepCost(int row, int col)
        {
            _expandedCellCount++;
            UpdateHeuristics(row, col);
            var cell = GridSceneDefine.GetDataIDByRC(row, col);
            var weight = ignoreArmies
                ? HexGridWeightMgr.GetHexGridStaticWeight(cell, factionId)
                : HexGridWeightMgr.GetHexGridWeight(cell, factionId);
            return weight / WeightPerCost;
        }

        public readonly bool CanEnter(int row, int col)
        {
            if (!ignoreArmies && _expandedCellCount <= ArmyCheckCellLimit && new Vector2i(row, col) != target)
                return finder.CanFactionEnter(factionId, row, col, CheckCanWalkType.StaticDynamic);

            // Equivalent to CanFactionEnter with static weights, but short enough to be inlined.
            var cell = GridSceneDefine.GetDataIDByRC(row, col);
            return IsCellOpen(row, col)
                && (IsPassable(HexGridWeightMgr.GetHexGridStaticWeight(cell, factionId)) || finder._weightlessCells.Contains(cell));
        }

        /// <summary>The remaining distance, plus the deviation from the straight line, minus how often the faction used the cell.</summary>
        public readonly int EstimateCost(int direction, int row, int col)
        {
            var used = _concentrations?.GetValueOrDefault(GridSceneDefine.GetDataIDByRC(row, col)) ?? 0;
            return _neighborHeuristics[direction] - used;
        }

        /// <summary>Calculates the heuristics of all six neighbors at once with SIMD, even if some of them aren't needed.</summary>
        private readonly void UpdateHeuristics(int row, int col)
        {
            var position = GetPosition(row, col);
            var deltaX = Vector256.ConvertToSingle(Vector256.Create(_target.X - position.X) - Vector256.Create(4, 0, -4, -4, 0, 4, 0, 0));
            var deltaZ = Vector256.ConvertToSingle(Vector256.Create(_target.Z - position.Z) - Vector256.Create(2, 4, 2, -2, -4, -2, 0, 0));
            var area = Vector256.Abs(_sourceToTargetZ * deltaX - _sourceToTargetX * deltaZ);

            // Multiply by the reciprocal, then add one where the result is too small. This is faster than a division.
            var deviation = Vector256.ConvertToInt32Native(area * _inverseDistance);
            var remainder = Vector256.ConvertToInt32Native(area) - deviation * _distance;
            deviation -= (Vector256.Create(_distance - 1) - remainder) >> 31;
            (Vector256.ConvertToInt32Native(Vector256.Sqrt(deltaX * deltaX + deltaZ * deltaZ)) + deviation).CopyTo(_neighborHeuristics);
        }

        private static int GetDistance(Vector2i source, Vector2i target) =>
            DeterministicMath.Truncate(HexCoordinates.WorldDistance(source.x, source.y, target.x, target.y));

        /// <summary>The center of a cell in world units, relative to cell (0, 0).</summary>
        private static (int X, int Z) GetPosition(int row, int col) => (4 * col, 4 * (row + col / 2) - 2 * col);
    }
}
