using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>Finds paths on the navigation mesh of a 3D scene.</summary>
public sealed class PathFinderHelper : PathFinderHelperBase
{
    /// <summary>Maximum distance of a path's start and end from the navigation mesh.</summary>
    private const float MaxEndpointDistance = 30;

    /// <summary>When the game restarts, the scripts don't unload their scenes, so the navigation meshes are removed here.</summary>
    private static readonly SessionSingleton<NavSystem> s_navSystem =
        new(static () => Engine.Current.NavMeshes, static system => system.RemoveAllMeshes());

    private readonly NavPath _navMeshPath = new();
    private NavMeshInstance? _navMesh;
    private Matrix4x4 _localToWorld;
    private Bounds _navBounds;

    public Matrix4x4 LocalToWorld => IsValid() ? _localToWorld : default;

    public Vector3 NavMeshCenter => IsValid() ? _navBounds.Center : default;

    public Vector3 Size => IsValid() ? _navBounds.Size : default;

    public Bounds NavBounds => _navBounds;

    public void SetNavMeshData(NavMesh? data)
    {
        if (data == null)
            return;

        Dispose();
        _navMesh = s_navSystem.Value.Add(data);
        _localToWorld = Matrix4x4.CreateFromQuaternion(data.Rotation) * Matrix4x4.CreateTranslation(data.Position);
        _navBounds = data.SourceBounds;
    }

    public void Dispose()
    {
        _navMesh?.Remove();
        _navMesh = null;
    }

    public bool IsValid() => _navMesh?.IsValid == true;

    public Vector2 LogicSize() => GameSceneDefine.Scene2Logic(Size);

    public Vector2 LogicCenter() => GameSceneDefine.Scene2Logic(NavMeshCenter);

    public bool Reachable(Vector3 begin, Vector3 end) =>
        Engine.Current.NavMeshes.FindPath(begin, end, GroundAreaMask, _navMeshPath) == PathState.Complete;

    public override bool GetNearestPos(Vector3 point, out Vector3 result, int area_mask, float max_distance)
    {
        result = point;
        if (_navMesh == null)
            return false;
        if (Engine.Current.NavMeshes.TryFindNearestPoint(point, max_distance, area_mask, out result))
            return true;

        result = Vector3.Zero;
        return false;
    }

    public override bool IsWalkable(Vector3 point, float tolerance) => GetNearestPos(point, out _, GroundAreaMask, tolerance);

    public override bool IsSafetyArea(Vector3 point, float tolerance) =>
        _navMesh == null || GetNearestPos(point, out _, SafeAreaMask, tolerance);

    public override List<Vector3>? CalculatePath(Vector3 begin, Vector3 end) => CalculatePath(begin, end, GroundAreaMask);

    public List<Vector3>? CalculatePath(Vector3 begin, Vector3 end, int area_mask)
    {
        if (_navMesh == null
            || !GetOnNavmeshPosByXZ(begin, out begin, area_mask, MaxEndpointDistance)
            || !GetOnNavmeshPosByXZ(end, out end, area_mask, MaxEndpointDistance)
            || Engine.Current.NavMeshes.FindPath(begin, end, area_mask, _navMeshPath) == PathState.None)
        {
            return null;
        }

        var waypoints = _navMeshPath.Waypoints;
        var path = new List<Vector3>(waypoints.Count);
        for (var i = 1; i < waypoints.Count; i++)
            path.Add(waypoints[i] with { Y = 0 });
        return path;
    }

    /// <summary>Finds the walkable position below a point, or the nearest one if there is no ground below.</summary>
    public bool GetOnNavmeshPosByXZ(Vector3 origin, out Vector3 result, int area_mask, float max_distance)
    {
        var down = new Ray(origin + new Vector3(0, Size.Y, 0), -Vector3.UnitY);
        if (!Engine.Current.Collisions.Raycast(down, out var hit, layerMask: LayerType.GetLayerMask(LayerType.LAYER_WALKABLE)))
            return GetNearestPos(origin, out result, area_mask, max_distance);
        if (GetNearestPos(hit.Point, out result, area_mask, max_distance))
            return true;

        result = origin;
        return false;
    }
}
