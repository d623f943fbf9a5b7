using GameEngine;
using GameEngine.ResNS;
using GameEngine.SceneNS;
using GameEngine.Utils;

/// <summary>Finds and stores the paths of movers, by their IDs. Logic coordinates are 2D positions in hundredths of a world unit.</summary>
[LuaVisible]
public sealed partial class PathFinderMgr
{
    private const float MaxNearestDistance = 30;
    private const float WalkableTolerance = 0.00001f;
    private const float BlockHeight = 100;

    private static readonly PerRun<PathFinderMgr> s_instance = new(static () => new PathFinderMgr(), static finder => finder.Dispose());

    private readonly Dictionary<int, FinderResult> _foundPaths = [];

    /// <summary>Failed searches for a mover's first or second destination.</summary>
    private readonly Dictionary<(int Uid, bool IsSecond), FinderResult> _failures = [];
    private readonly Dictionary<int, List<Vector3>> _serverPaths = [];
    private PathFinderHelperBase? _pathFinder;

    /// <summary>Incremented whenever a helper is chosen, so that an outdated load is ignored.</summary>
    private int _lastChoice;

    private PathFinderMgr()
    {
    }

    public static PathFinderMgr Instance => s_instance.Value;

    /// <summary>Removes all paths and sets the helper that finds new ones. Without a helper, all movers go straight.</summary>
    public void Init(PathFinderHelperBase? helper)
    {
        _lastChoice++;
        _pathFinder = helper;
        _foundPaths.Clear();
        _failures.Clear();
        _serverPaths.Clear();
    }

    public void InitWithScene(BaseScene3D scene) => Init(scene.pathFinder);

    public void InitWithCheckPoint(int checkpoint_id)
    {
        var choice = ++_lastChoice;
        ResManager.Instance.LoadRes($"Data/Block/block_{checkpoint_id}.assetbundle", result =>
        {
            if (choice == _lastChoice && result.item?.res is TextAsset text)
                Init(new PathFinderHelperCustom(text.Bytes));
            result.item?.ReleaseRef();
        });
    }

    public void Dispose() => Init(null);

    /// <summary>The remaining path. The server's path has priority. Callers must not modify it.</summary>
    public List<Vector3>? GetPath(int uid) =>
        _serverPaths.TryGetValue(uid, out var path) ? path : _foundPaths.GetValueOrDefault(uid)?.path;

    public void RemovePath(int uid)
    {
        _foundPaths.Remove(uid);
        _failures.Remove((uid, false));
        _failures.Remove((uid, true));
    }

    public void RemoveServerPath(int uid) => _serverPaths.Remove(uid);

    /// <param name="path">The corners in logic coordinates.</param>
    public void SetServerPath(int uid, Vector2[] path)
    {
        RemovePath(uid);
        _serverPaths[uid] = [.. path.Select(static corner => GameSceneDefine.Logic2Scene(corner.X, corner.Y))];
    }

    public bool GetNearestPos(float x, float y, out Vector2 pos)
    {
        pos = Vector2.Zero;
        if (_pathFinder is not { } helper
            || !helper.GetNearestPos(GameSceneDefine.Logic2Scene(x, y), out var nearest, helper.GroundAreaMask, MaxNearestDistance))
        {
            return false;
        }

        pos = GameSceneDefine.Scene2Logic(nearest);
        return true;
    }

    public bool IsWalkable(float x, float y) =>
        _pathFinder?.IsWalkable(GameSceneDefine.Logic2Scene(x, y), WalkableTolerance) ?? true;

    /// <summary>Makes movers avoid an object, once it stands still. Doesn't affect paths that were already found.</summary>
    public static WayObstacle CreateBlock(SceneObject obj, float radius)
    {
        var block = AddBlock(obj);
        (block.Shape, block.Radius, block.Height) = (WayObstacleShape.Capsule, radius, BlockHeight);
        return block;
    }

    public static WayObstacle CreateRectBlock(SceneObject obj, float x, float y)
    {
        var block = AddBlock(obj);
        (block.Shape, block.Size) = (WayObstacleShape.Box, new Vector3(x, BlockHeight, y));
        return block;
    }

    private static WayObstacle AddBlock(SceneObject obj)
    {
        var block = obj.GetComponent<WayObstacle>();
        if (block == null)
            block = obj.AddComponent<WayObstacle>();
        (block.MoveThreshold, block.TimeToRest) = (1, 0.5f);
        return block;
    }
}
