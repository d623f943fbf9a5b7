using System.Runtime.Intrinsics;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// Ways for a faction: by the weights of the cells, near the straight line and where others went before.
public sealed partial class HexPathFinder
{
    /// <summary>Moving armies count for the steps from this many cells; farther ones will have moved on.</summary>
    private const int CellsWithArmies = 9;

    /// <summary>The cells under the target of an attack, whose weights don't matter while it is searched.</summary>
    private readonly HashSet<int> _ignoredCells = [];

    /// <summary>What is left from each neighbour of the cell that the search has taken last.</summary>
    private readonly int[] _estimates = new int[Vector256<int>.Count];

    /// <summary>Finds a cheap way for an army of a faction; none when there is none or an end is not fit for it.</summary>
    /// <param name="no_print">Whether the console hears nothing of a failure.</param>
    public int[]? SearchPath_ACO(
        PathType pathType, double faction_id,
        int sourcePointR, int sourcePointC, int targetPointR, int targetPointC, bool no_print = false)
    {
        if (sourcePointR == targetPointR && sourcePointC == targetPointC)
            return null;

        var source = new Vector2i(sourcePointR, sourcePointC);
        var target = new Vector2i(targetPointR, targetPointC);
        if (pathType == PathType.Attack)
            IgnoreWeightsUnder(ToIndex(target));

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
                    LogUnfitSource(sourcePointR, sourcePointC);
                    return null;
            }

            var path = FindFactionPath(faction_id, source, target, false, out var isLimitReached);
            if (path == null)
                LogFailure($"，起点：{ToIndex(source)}，终点：{ToIndex(target)}", isLimitReached, no_print);
            return path;
        }
        finally
        {
            _ignoredCells.Clear();
        }
    }

    internal bool CanWalk(int r, int c, double faction_id, CheckCanWalkType check_walk_type)
    {
        ParseData();
        return IsOpenTo(faction_id, r, c, check_walk_type);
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
        return isTargetOpen ? CheckLength(type, sourceR, sourceC, targetR, targetC) : CheckCode.ToCantAttach;
    }

    private bool IsOpenTo(double faction, int r, int c, CheckCanWalkType type)
    {
        if (!IsOpen(r, c))
            return false;

        var cell = GridSceneDefine.GetDataIDByRC(r, c);
        if (_ignoredCells.Count > 0 && _ignoredCells.Contains(cell))
            return true;

        return type switch
        {
            CheckCanWalkType.Static => IsPassable(HexGridWeightMgr.GetHexGridStaticWeight(cell, faction)),
            CheckCanWalkType.StaticDynamic => IsPassable(HexGridWeightMgr.GetHexGridWeight(cell, faction)),
            CheckCanWalkType.Dynamic => IsPassable(HexGridWeightMgr.GetHexGridDynamicWeight(cell, faction)),
            CheckCanWalkType.All => IsPassable(HexGridWeightMgr.GetHexGridWeight(cell, faction)) && IsFreeOrTarget(cell, faction),
            CheckCanWalkType.Predetermine => IsFreeOrTarget(cell, faction),
            _ => true,
        };
    }

    private static bool IsPassable(int weight) => weight < HexGridWeightMgr.CANT_WALK_WEIGHT;

    /// <summary>Whether no army that blocks the faction is about to enter the cell, or the search ends there.</summary>
    private bool IsFreeOrTarget(int cell, double faction) =>
        _frontier.Target_Cell == cell || HexGridWeightMgr.GetHexGridPredetermineCanWalk(cell, faction);

    private static int ToIndex(Vector2i cell) => GridSceneDefine.GetDataIDByRC(cell.x, cell.y);

    private void IgnoreWeightsUnder(int target)
    {
        _ignoredCells.UnionWith(HexGridWeightMgr.instance.GetAllLinkRC_Static(target) ?? []);
        _ignoredCells.UnionWith(HexGridWeightMgr.instance.GetAllLinkRC_Dynamic(target) ?? []);
    }

    /// <param name="isStatic">Whether moving armies are left out of account altogether.</param>
    private int[]? FindFactionPath(double faction, Vector2i source, Vector2i target, bool isStatic, out bool isLimitReached)
    {
        var path = FindPath(source, target, new FactionSteps(this, faction, source, target, isStatic), out isLimitReached);
        if (path != null)
            AddRCConcentrations(faction, path);
        return path;
    }

    /// <summary>Which weights decide whether a cell is open to a faction.</summary>
    internal enum CheckCanWalkType
    {
        All = 1,
        Static = 2,
        Dynamic = 3,
        Predetermine = 4,
        StaticDynamic = 5,
    }

    /// <summary>Each step costs by the weight of the cell that it leaves.</summary>
    private struct FactionSteps(HexPathFinder finder, double faction, Vector2i source, Vector2i target, bool isStatic) : ISteps
    {
        private const int WeightPerCost = 10;

        private readonly (int X, int Z) _target = PlaceOf(target.x, target.y);
        private readonly float _wayX = PlaceOf(target.x, target.y).X - PlaceOf(source.x, source.y).X;
        private readonly float _wayZ = PlaceOf(target.x, target.y).Z - PlaceOf(source.x, source.y).Z;
        private readonly int _distance = DistanceOf(source, target);

        /// <summary>A little less than 1 divided by the distance: what is multiplied by it is right or one too small.</summary>
        private readonly float _perDistance = 0.9999995f / DistanceOf(source, target);
        private readonly Dictionary<int, int>? _concentrations = finder.FindConcentrations(faction);
        private readonly int[] _estimates = finder._estimates;
        private int _cellsTaken;

        public int Leave(int row, int col)
        {
            _cellsTaken++;
            EstimateAround(row, col);
            var cell = GridSceneDefine.GetDataIDByRC(row, col);
            var weight = isStatic
                ? HexGridWeightMgr.GetHexGridStaticWeight(cell, faction)
                : HexGridWeightMgr.GetHexGridWeight(cell, faction);
            return weight / WeightPerCost;
        }

        public readonly bool CanEnter(int row, int col)
        {
            if (!isStatic && _cellsTaken <= CellsWithArmies && new Vector2i(row, col) != target)
                return finder.IsOpenTo(faction, row, col, CheckCanWalkType.StaticDynamic);

            // The usual check, short enough to become part of the loop.
            var cell = GridSceneDefine.GetDataIDByRC(row, col);
            return IsOpen(row, col)
                && (IsPassable(HexGridWeightMgr.GetHexGridStaticWeight(cell, faction)) || finder._ignoredCells.Contains(cell));
        }

        /// <summary>The way that is left, more off the straight line and less where others of the faction went.</summary>
        public readonly int Estimate(int side, int row, int col)
        {
            var used = _concentrations?.GetValueOrDefault(GridSceneDefine.GetDataIDByRC(row, col)) ?? 0;
            return _estimates[side] - used;
        }

        /// <summary>Works out the ways of all six neighbours at once, before it is known which of them are new.</summary>
        private readonly void EstimateAround(int row, int col)
        {
            var place = PlaceOf(row, col);
            var restX = Vector256.ConvertToSingle(Vector256.Create(_target.X - place.X) - Vector256.Create(4, 0, -4, -4, 0, 4, 0, 0));
            var restZ = Vector256.ConvertToSingle(Vector256.Create(_target.Z - place.Z) - Vector256.Create(2, 4, 2, -2, -4, -2, 0, 0));
            var area = Vector256.Abs(_wayZ * restX - _wayX * restZ);

            // A division would keep the search waiting.
            var aside = Vector256.ConvertToInt32Native(area * _perDistance);
            var left = Vector256.ConvertToInt32Native(area) - aside * _distance;
            aside -= (Vector256.Create(_distance - 1) - left) >> 31;
            (Vector256.ConvertToInt32Native(Vector256.Sqrt(restX * restX + restZ * restZ)) + aside).CopyTo(_estimates);
        }

        private static int DistanceOf(Vector2i source, Vector2i target) =>
            Numbers.Truncate(HexCoordinates.WorldDistance(source.x, source.y, target.x, target.y));

        /// <summary>The centre of a cell in world units, less what is the same for all cells.</summary>
        private static (int X, int Z) PlaceOf(int row, int col) => (4 * col, 4 * (row + col / 2) - 2 * col);
    }
}
