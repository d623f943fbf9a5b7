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
    private const int MaxConcentration = 4;
    private const int MinConcentration = 0;

    private static HexPathFinder? s_instance;

    /// <summary>
    /// The registered routes of each faction, in order of registration. They are searched in advance, so that later paths of the faction
    /// prefer their cells.
    /// </summary>
    private readonly OrderedDictionary<double, List<HexPathKey>> _routesByFaction = [];

    private bool _usesPreSearch;

    /// <summary>How many paths of each faction have used a cell. Later paths of the faction prefer such cells.</summary>
    private readonly Dictionary<double, Dictionary<int, int>> _concentrationsByFaction = [];

    /// <summary>Whether earlier paths influence later ones at all.</summary>
    private bool _usesPastPaths;

    private bool _usesConcentration;

    private HexPathFinder() => ParseData();

    public static HexPathFinder instance => s_instance ??= new HexPathFinder();

    private bool IsPreSearchOn => _usesPastPaths && _usesPreSearch;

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
                LogInvalidTarget(targetPointR, targetPointC);
                return null;
            case CheckCode.FromCantAttach:
                LogInvalidSource(sourcePointR, sourcePointC);
                return null;
        }

        var target = new Vector2i(targetPointR, targetPointC);
        var path = FindPath(new Vector2i(sourcePointR, sourcePointC), target, new UniformCosts(target), out var isLimitReached);
        if (path == null)
            LogSearchFailure("", isLimitReached);
        return path ?? [];
    }

    public int[]? SearchPath(PathType pathType, Vector3i sourcePoint, Vector3i targetPoint)
    {
        var source = HexCoordinates.HexToRC(sourcePoint);
        var target = HexCoordinates.HexToRC(targetPoint);
        return SearchPath(pathType, source.x, source.y, target.x, target.y);
    }

    /// <summary>Sets whether routes can be registered and searched in advance.</summary>
    public void SetUseCachePathSwitch(bool flag) => _usesPreSearch = flag;

    /// <summary>Registers a route to be searched in advance.</summary>
    public void AddPreSearchPath(int start_rc, int end_rc, double faction_id, PathType path_type)
    {
        if (!IsPreSearchOn || start_rc == end_rc)
            return;

        if (!_routesByFaction.TryGetValue(faction_id, out var routes))
            _routesByFaction[faction_id] = routes = [];
        var route = new HexPathKey(start_rc, end_rc, faction_id, path_type);
        if (!routes.Contains(route))
            routes.Add(route);
    }

    public void StartPreSearchPath()
    {
        foreach (var faction in _routesByFaction.Keys)
            StartPreSearchPath(faction);
    }

    public void StartPreSearchPath(double faction_id)
    {
        if (!IsPreSearchOn || !_routesByFaction.TryGetValue(faction_id, out var routes))
            return;

        foreach (var route in routes)
            PreSearchPath(route.start_rc, route.end_rc, route.faction_id, route.path_type);
    }

    public void ClearAllPreSearchPathKey() => _routesByFaction.Clear();

    /// <summary>Does nothing, because paths aren't cached. It exists for scripts that call it.</summary>
    public void ClearAllCachePath()
    {
    }

    /// <summary>Resets the path counts of factions whose weights have changed, and searches their registered routes again.</summary>
    public void HandleStaticWeightChange(IReadOnlyCollection<double>? faction_dirty_set)
    {
        if (!_usesPastPaths || faction_dirty_set == null)
            return;

        ClearRCConcentration(faction_dirty_set);
        HandleStaticWeightChange_PreSearchPath(faction_dirty_set);
    }

    public void HandleStaticWeightChange_PreSearchPath(IReadOnlyCollection<double>? faction_dirty_set)
    {
        foreach (var faction in faction_dirty_set ?? [])
            StartPreSearchPath(faction);
    }

    /// <summary>Sets whether earlier paths influence later ones. If not, the other two switches have no effect.</summary>
    public void SetUseEffectiveSwitch(bool flag) => _usesPastPaths = flag;

    /// <summary>Sets whether paths prefer cells that earlier paths of the faction have used.</summary>
    public void SetUseConcentrationSwitch(bool flag) => _usesConcentration = flag;

    public void ReduceRCConcentration(double faction_id, int rc_index)
    {
        var count = GetRCConcentration(faction_id, rc_index);
        if (count > MinConcentration)
            _concentrationsByFaction[faction_id][rc_index] = count - 1;
    }

    internal static CheckCode CheckCondition(PathType type, int sourceR, int sourceC, int targetR, int targetC)
    {
        if (!CanWalk(sourceR, sourceC))
            return CheckCode.FromCantAttach;
        if (!CanWalk(targetR, targetC))
            return CheckCode.ToCantAttach;
        return CheckPathLength(type, sourceR, sourceC, targetR, targetC);
    }

    /// <summary>The Euclidean distance between cube coordinates, rounded down. It can exceed the number of steps.</summary>
    internal static int CalcPathLength(Vector3i a, Vector3i b) =>
        DeterministicMath.Truncate(MathF.Sqrt(Vector3i.DistanceSquared(a, b)));

    internal static int CalcPathLength(int sourceR, int sourceC, int targetR, int targetC) =>
        CalcPathLength(HexCoordinates.RCToHex(sourceR, sourceC), HexCoordinates.RCToHex(targetR, targetC));

    internal int[]? PreSearchPath(int start_rc, int end_rc, double faction_id, PathType path_type)
    {
        if (start_rc == end_rc)
            return null;

        GridSceneDefine.GetRC(start_rc, out var sourceR, out var sourceC);
        GridSceneDefine.GetRC(end_rc, out var targetR, out var targetC);
        switch (CheckCondition_ACO(path_type, faction_id, sourceR, sourceC, targetR, targetC))
        {
            case CheckCode.PathTooLong:
                GameLogger.Error("Path Too double");
                return null;
            case CheckCode.ToCantAttach:
                LogInvalidTarget(targetR, targetC);
                return null;
            case CheckCode.FromCantAttach:
                LogInvalidSource(sourceR, sourceC);
                return null;
        }

        var path = FindFactionPath(
            faction_id, new Vector2i(sourceR, sourceC), new Vector2i(targetR, targetC), true, out var isLimitReached);
        if (path == null)
            LogSearchFailure("", isLimitReached);
        return path ?? [];
    }

    internal int GetRCConcentration(double faction_id, int rc_index) =>
        FindConcentrations(faction_id)?.GetValueOrDefault(rc_index) ?? 0;

    internal void AddRCConcentrations(double faction_id, int[] rc_list)
    {
        if (!_usesPastPaths || !_usesConcentration)
            return;

        var counts = _concentrationsByFaction.GetOrAdd(faction_id);
        foreach (var cell in rc_list)
            counts[cell] = Math.Min(counts.GetValueOrDefault(cell) + 1, MaxConcentration);
    }

    private static CheckCode CheckPathLength(PathType type, int sourceR, int sourceC, int targetR, int targetC) =>
        type is PathType.March or PathType.Attack && CalcPathLength(sourceR, sourceC, targetR, targetC) > MaxPathLength
            ? CheckCode.PathTooLong
            : CheckCode.Success;

    private static void LogInvalidSource(int row, int col) => GameLogger.Error("source point cannot attach, ({0}, {1})", row, col);

    private static void LogInvalidTarget(int row, int col) => GameLogger.Error("target point cannot attach, ({0}, {1})", row, col);

    private static void LogSearchFailure(string messageSuffix, bool isLimitReached, bool isQuiet = false)
    {
        if (isLimitReached)
            GameLogger.Error("超过搜索限制次数" + messageSuffix);
        if (!isQuiet)
            GameConsole.Error("搜索失败，没能搜到可达路径" + messageSuffix);
    }

    private void ClearRCConcentration(IEnumerable<double> faction_dirty_set)
    {
        foreach (var faction in faction_dirty_set)
            _concentrationsByFaction.Remove(faction);
    }

    /// <summary>Returns a faction's entry in <see cref="_concentrationsByFaction"/>; null if it has none or counting is off.</summary>
    private Dictionary<int, int>? FindConcentrations(double factionId) =>
        _usesPastPaths && _usesConcentration ? _concentrationsByFaction.GetValueOrDefault(factionId) : null;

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

        public int GetStepCost(int row, int col) => 1;

        public bool CanEnter(int row, int col) => IsCellOpen(row, col);

        public int EstimateCost(int direction, int row, int col) => HexCoordinates.HexDistance(HexCoordinates.RCToHex(row, col), _target);
    }

    /// <summary>A registered route. It is equal to the same route in the opposite direction.</summary>
    internal readonly record struct HexPathKey(int start_rc, int end_rc, double faction_id, PathType path_type)
    {
        public bool Equals(HexPathKey other) =>
            faction_id == other.faction_id && path_type == other.path_type
            && ((start_rc == other.start_rc && end_rc == other.end_rc) || (start_rc == other.end_rc && end_rc == other.start_rc));

        public override int GetHashCode() => HashCode.Combine(start_rc ^ end_rc, faction_id, path_type);
    }
}

/// <summary>The purpose of a march. It decides which cells can be the target.</summary>
[LuaVisible]
public enum PathType
{
    March = 1,
    WithDraw = 2,
    Attack = 3,
}
