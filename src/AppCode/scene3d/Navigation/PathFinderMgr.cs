using GameEngine;
using GameEngine.ResNS;
using GameEngine.SceneNS;
using GameEngine.Utils;

/// <summary>Finds and stores the paths of movers, by their IDs. Logic coordinates are 2D positions in hundredths of a world unit.</summary>
[LuaVisible]
public sealed class PathFinderMgr
{
    private const float MaxNearestPointDistance = 30;
    private const float WalkableTolerance = 0.00001f;
    private const float ObstacleHeight = 100;
    private const float ArrivalDistance = 0.01f;

    /// <summary>If the destination has moved farther than this, a new path is needed immediately.</summary>
    private const float RepathDistance = 0.5f;

    /// <summary><see cref="RepathDistance"/> for movers with a second destination.</summary>
    private const float DualDestinationRepathDistance = 1;

    /// <summary>If the destination has moved farther than this, the current path is replaced when it expires.</summary>
    private const float DelayedRepathDistance = 0.1f;

    /// <summary>Seconds until a path expires.</summary>
    private const float PathLifetime = 1;

    private static readonly SessionSingleton<PathFinderMgr> s_instance =
        new(static () => new PathFinderMgr(), static finder => finder.Dispose());

    private readonly Dictionary<int, FinderResult> _foundPaths = [];

    /// <summary>Failed searches for a mover's first or second destination.</summary>
    private readonly Dictionary<(int Uid, bool IsSecond), FinderResult> _failedSearches = [];
    private readonly Dictionary<int, List<Vector3>> _serverPaths = [];
    private PathFinderHelperBase? _pathFinder;

    /// <summary>Incremented whenever a helper is chosen so that an outdated load is ignored.</summary>
    private int _pathFinderVersion;

    private PathFinderMgr()
    {
    }

    public static PathFinderMgr Instance => s_instance.Value;

    /// <summary>Removes all paths and sets the helper that finds new ones. Without a helper, all movers go straight.</summary>
    public void Init(PathFinderHelperBase? helper)
    {
        _pathFinderVersion++;
        _pathFinder = helper;
        _foundPaths.Clear();
        _failedSearches.Clear();
        _serverPaths.Clear();
    }

    public void InitWithScene(BaseScene3D scene) => Init(scene.pathFinder);

    public void InitWithCheckPoint(int checkpoint_id)
    {
        var version = ++_pathFinderVersion;
        ResManager.Instance.LoadRes($"Data/Block/block_{checkpoint_id}.assetbundle", result =>
        {
            if (version == _pathFinderVersion && result.item?.res is TextAsset text)
                Init(new PathFinderHelperCustom(text.Bytes));
            result.item?.ReleaseRef();
        });
    }

    public void Dispose() => Init(null);

    /// <summary>The server's path, or else the rest of the calculated one. Callers must not modify it.</summary>
    public List<Vector3>? GetPath(int uid) =>
        _serverPaths.TryGetValue(uid, out var path) ? path : _foundPaths.GetValueOrDefault(uid)?.path;

    public void RemovePath(int uid)
    {
        _foundPaths.Remove(uid);
        _failedSearches.Remove((uid, false));
        _failedSearches.Remove((uid, true));
    }

    public void RemoveServerPath(int uid) => _serverPaths.Remove(uid);

    /// <param name="path">The waypoints in logic coordinates.</param>
    public void SetServerPath(int uid, Vector2[] path)
    {
        RemovePath(uid);
        _serverPaths[uid] = [.. path.Select(static waypoint => GameSceneDefine.Logic2Scene(waypoint.X, waypoint.Y))];
    }

    public bool GetNearestPos(float x, float y, out Vector2 pos)
    {
        pos = Vector2.Zero;
        if (_pathFinder is not { } helper
            || !helper.GetNearestPos(GameSceneDefine.Logic2Scene(x, y), out var nearest, helper.GroundAreaMask, MaxNearestPointDistance))
        {
            return false;
        }

        pos = GameSceneDefine.Scene2Logic(nearest);
        return true;
    }

    public bool IsWalkable(float x, float y) =>
        _pathFinder?.IsWalkable(GameSceneDefine.Logic2Scene(x, y), WalkableTolerance) ?? true;

    /// <summary>Makes movers avoid an object, once it stands still. Doesn't affect paths that were already found.</summary>
    public static NavObstacle CreateBlock(SceneObject obj, float radius)
    {
        var obstacle = GetOrAddObstacle(obj);
        (obstacle.Shape, obstacle.Radius, obstacle.Height) = (NavObstacleShape.Capsule, radius, ObstacleHeight);
        return obstacle;
    }

    public static NavObstacle CreateRectBlock(SceneObject obj, float x, float y)
    {
        var obstacle = GetOrAddObstacle(obj);
        (obstacle.Shape, obstacle.Size) = (NavObstacleShape.Box, new Vector3(x, ObstacleHeight, y));
        return obstacle;
    }

    /// <summary>
    /// Gets the next waypoint of a mover's path to a destination. Finds a path if necessary. Movers call this in each step.
    /// </summary>
    /// <param name="count">The number of remaining waypoints, if there is a next one.</param>
    /// <returns>1 if there is a next waypoint; 0 if the mover has arrived or there is no path.</returns>
    public int CalculatePathVector3(Vector3 begin, Vector3 end, int uid, out Vector3 next, out int count)
    {
        if (_pathFinder == null)
        {
            RemovePath(uid);
            (next, count) = (end, 1);
            return 1;
        }

        var current = _foundPaths.GetValueOrDefault(uid);
        if (current == null || NeedsNewPath(current, Vector3.Distance(end, current.end), RepathDistance))
            current = FindPath(begin, end, uid) ?? current;
        return Follow(current, begin, uid, usesLogic: false, out next, out count);
    }

    /// <summary>Like <see cref="CalculatePathVector3"/>, but in logic coordinates.</summary>
    public int CalculatePath(
        float begin_x, float begin_y, float end_x, float end_y, int uid, out Vector2 next, out int count)
    {
        var (begin, end) = (GameSceneDefine.Logic2Scene(begin_x, begin_y), GameSceneDefine.Logic2Scene(end_x, end_y));
        var result = CalculatePathVector3(begin, end, uid, out var waypoint, out count);
        next = GameSceneDefine.Scene2Logic(waypoint);
        return result;
    }

    /// <summary>Like <see cref="CalculatePath"/>, but leads to a second destination if no path leads towards the first one.</summary>
    public int CalculatePathWithSecondEnd(
        float begin_x, float begin_y, float end_x, float end_y, int uid, out Vector2 next, float second_end_x,
        float second_end_y)
    {
        if (_pathFinder == null)
        {
            RemovePath(uid);
            next = new Vector2(end_x, end_y);
            return 1;
        }

        var (begin, end) = (GameSceneDefine.Logic2Scene(begin_x, begin_y), GameSceneDefine.Logic2Scene(end_x, end_y));
        var second = GameSceneDefine.Logic2Scene(second_end_x, second_end_y);
        var current = _foundPaths.GetValueOrDefault(uid);
        if (current == null || Vector3.Distance(end, current.end) > DualDestinationRepathDistance
            && NeedsNewPath(current, Vector3.Distance(second, current.end), DualDestinationRepathDistance))
        {
            current = FindPath(begin, end, uid) ?? FindPath(begin, second, uid, isSecondDestination: true) ?? current;
        }

        var result = Follow(current, begin, uid, usesLogic: true, out var waypoint, out _);
        next = result == 1 ? GameSceneDefine.Scene2Logic(waypoint) : new Vector2(begin_x, begin_y);
        return result;
    }

    /// <summary>The next waypoint of the path, in logic coordinates; null without a path.</summary>
    /// <param name="isSecondDestination">
    /// Whether this is the mover's second destination, used until there is a straight path to the first.
    /// </param>
    internal Vector2? FindWaypoint(Vector2 from, Vector2 to, int uid, bool isSecondDestination)
    {
        if (_pathFinder == null)
        {
            RemovePath(uid);
            return to;
        }

        // Search again if the current path leads to the other destination, or if it is old, because a straight path may have become
        // possible.
        var (begin, end) = (GameSceneDefine.Logic2Scene(from.X, from.Y), GameSceneDefine.Logic2Scene(to.X, to.Y));
        var current = _foundPaths.GetValueOrDefault(uid);
        if (current == null || current.end != end || IsExpired(current))
            current = FindPath(begin, end, uid, isSecondDestination);
        if (current == null)
            return null;

        if (current.path.Count > 1 && Vector3.Distance(begin, current.path[0]) < ArrivalDistance)
            current.path.RemoveAt(0);
        return GameSceneDefine.Scene2Logic(current.path[0]);
    }

    private static NavObstacle GetOrAddObstacle(SceneObject obj)
    {
        var obstacle = obj.GetComponent<NavObstacle>();
        if (obstacle == null)
            obstacle = obj.AddComponent<NavObstacle>();
        (obstacle.MoveThreshold, obstacle.TimeToRest) = (1, 0.5f);
        return obstacle;
    }

    private static bool NeedsNewPath(FinderResult current, float movedDistance, float repathDistance) =>
        movedDistance > repathDistance || movedDistance > DelayedRepathDistance && IsExpired(current);

    private static bool IsExpired(FinderResult result) => Engine.Current.Clock.Time - result.last_find_time > PathLifetime;

    private FinderResult? FindPath(Vector3 begin, Vector3 end, int uid, bool isSecondDestination = false)
    {
        var now = Engine.Current.Clock.Time;
        if (_failedSearches.TryGetValue((uid, isSecondDestination), out var failure) && now - failure.last_find_time <= PathLifetime
            && Vector3.Distance(begin, failure.begin) <= RepathDistance && Vector3.Distance(end, failure.end) <= RepathDistance)
        {
            return null;
        }

        var found = new FinderResult(begin, end, _pathFinder!.CalculatePath(begin, end) ?? [], now);
        if (found.path.Count == 0)
        {
            // Stored, because a mover without a path would otherwise search again in every step.
            _failedSearches[(uid, isSecondDestination)] = found;
            return null;
        }

        _failedSearches.Remove((uid, isSecondDestination));
        return _foundPaths[uid] = found;
    }

    private int Follow(FinderResult? current, Vector3 begin, int uid, bool usesLogic, out Vector3 next, out int count)
    {
        (next, count) = (begin, 1);
        if (current == null)
            return 0;

        var distance = Vector3.Distance(begin, current.path[0]);
        var hasArrivedInLogic = usesLogic
            && Vector2.Distance(GameSceneDefine.Scene2Logic(begin), GameSceneDefine.Scene2Logic(current.path[0])) < ArrivalDistance;
        if (distance < ArrivalDistance || hasArrivedInLogic)
            current.path.RemoveAt(0);
        if (current.path.Count == 0)
        {
            _foundPaths.Remove(uid);
            return 0;
        }

        (next, count) = (current.path[0], current.path.Count);
        return 1;
    }
}
