using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>Ways for a faction: by the weights of the cells, near the straight line and where others went before.</summary>
public sealed partial class HexPathFinder
{
    /// <summary>Moving armies count for the steps from this many cells; farther ones will have moved on.</summary>
    private const int CellsWithArmies = 9;

    /// <summary>The cells under the target of an attack, whose weights don't matter while it is searched.</summary>
    private readonly HashSet<int> temp_ignore_weight_rc = [];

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
            temp_ignore_weight_rc.Clear();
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
        if (temp_ignore_weight_rc.Count > 0 && temp_ignore_weight_rc.Contains(cell))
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
        searchFrontier.Target_Cell == cell || HexGridWeightMgr.GetHexGridPredetermineCanWalk(cell, faction);

    private static int ToIndex(Vector2i cell) => GridSceneDefine.GetDataIDByRC(cell.x, cell.y);

    private void IgnoreWeightsUnder(int target)
    {
        temp_ignore_weight_rc.UnionWith(HexGridWeightMgr.instance.GetAllLinkRC_Static(target) ?? []);
        temp_ignore_weight_rc.UnionWith(HexGridWeightMgr.instance.GetAllLinkRC_Dynamic(target) ?? []);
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
        private readonly double _distance = Numbers.Truncate(HexCoordinates.WorldDistance(source.x, source.y, target.x, target.y));
        private readonly Dictionary<int, int>? _concentrations = finder.FindConcentrations(faction);
        private int _cellsTaken;

        public int Leave(int row, int col)
        {
            _cellsTaken++;
            var cell = GridSceneDefine.GetDataIDByRC(row, col);
            var weight = isStatic
                ? HexGridWeightMgr.GetHexGridStaticWeight(cell, faction)
                : HexGridWeightMgr.GetHexGridWeight(cell, faction);
            return weight / WeightPerCost;
        }

        public readonly bool CanEnter(int row, int col)
        {
            var withArmies = !isStatic && _cellsTaken <= CellsWithArmies && new Vector2i(row, col) != target;
            return finder.IsOpenTo(faction, row, col, withArmies ? CheckCanWalkType.StaticDynamic : CheckCanWalkType.Static);
        }

        /// <summary>The way that is left, more off the straight line and less where others of the faction went.</summary>
        public readonly int Estimate(int row, int col)
        {
            var place = PlaceOf(row, col);
            float restX = _target.X - place.X;
            float restZ = _target.Z - place.Z;

            // As exact as a division of whole numbers, and quicker.
            var aside = (int)(MathF.Abs(_wayZ * restX - _wayX * restZ) / _distance);
            var used = _concentrations?.GetValueOrDefault(GridSceneDefine.GetDataIDByRC(row, col)) ?? 0;
            return (int)MathF.Sqrt(restX * restX + restZ * restZ) + aside - used;
        }

        /// <summary>The centre of a cell in world units, less what is the same for all cells.</summary>
        private static (int X, int Z) PlaceOf(int row, int col) => (4 * col, 4 * (row + col / 2) - 2 * col);
    }
}
