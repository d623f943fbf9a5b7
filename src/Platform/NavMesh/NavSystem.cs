namespace Platform;

/// <summary>The navigation meshes, with holes where obstacles are. Main thread only.</summary>
public sealed class NavSystem
{
    /// <summary>Maximum distance from a path's start or end to the navigation mesh.</summary>
    private const float MaxEndpointDistance = 1;

    private readonly List<NavMeshInstance> _meshInstances = [];
    private readonly List<NavHole> _holes = [];
    private readonly NavPathfinder _pathfinder = new();

    internal IReadOnlyList<NavHole> Holes => _holes;

    /// <summary>Incremented when a hole is added or removed.</summary>
    internal int HolesVersion { get; private set; }

    public NavMeshInstance Add(NavMesh mesh)
    {
        var instance = new NavMeshInstance(this, mesh);
        _meshInstances.Add(instance);
        return instance;
    }

    /// <summary>Removes all navigation meshes, but keeps the obstacles.</summary>
    public void RemoveAllMeshes() => _meshInstances.Clear();

    /// <param name="areaMask">The areas to search, with one bit per type.</param>
    /// <param name="nearestPoint">The given point if there is no navigation mesh within the distance.</param>
    public bool TryFindNearestPoint(Vector3 point, float maxDistance, int areaMask, out Vector3 nearestPoint)
    {
        var found = QueryNearestPoint(point, maxDistance, areaMask);
        nearestPoint = found.NearestMesh != null ? found.NearestPoint : point;
        return found.NearestMesh != null;
    }

    /// <summary>Finds a short path between two points, on the navigation mesh at the first point.</summary>
    /// <param name="areaMask">The areas that the path may use, with one bit per type.</param>
    /// <param name="path">Receives the path. Its previous contents are removed.</param>
    public PathState FindPath(Vector3 from, Vector3 to, int areaMask, NavPath path)
    {
        path.Waypoints.Clear();
        path.State = PathState.None;
        var (first, last) = (QueryNearestPoint(from, MaxEndpointDistance, areaMask), QueryNearestPoint(to, MaxEndpointDistance, areaMask));
        if (first.NearestMesh == null || last.NearestMesh == null)
            return PathState.None;

        var graph = first.NearestMesh.Graph;
        var islands = graph.GetIslandIds(areaMask);
        var island = islands[first.NearestPolygon];
        path.State = first.NearestMesh == last.NearestMesh && islands[last.NearestPolygon] == island
            ? PathState.Complete
            : PathState.Partial;
        var (polygon, point) = path.State == PathState.Complete
            ? (last.NearestPolygon, last.NearestPoint)
            : graph.FindNearestInIsland(islands, island, last.NearestPoint);
        path.Waypoints.Add(first.NearestPoint);
        _pathfinder.AppendPath(graph, first.NearestPolygon, first.NearestPoint, polygon, point, areaMask, path.Waypoints);
        return path.State;
    }

    /// <summary>Adds the triangles of all navigation meshes to a list of vertices and a list of indices.</summary>
    public void AppendTrianglesTo(List<Vector3> vertices, List<int> indices)
    {
        foreach (var instance in _meshInstances)
        {
            for (var polygon = 0; polygon < instance.Graph.Count; polygon++)
                Add(instance.Graph.GetEdges(polygon), vertices, indices);
        }
    }

    internal bool Contains(NavMeshInstance instance) => _meshInstances.Contains(instance);

    internal void Remove(NavMeshInstance instance) => _meshInstances.Remove(instance);

    internal void Add(NavHole hole)
    {
        _holes.Add(hole);
        HolesVersion++;
    }

    internal void Remove(NavHole hole)
    {
        _holes.Remove(hole);
        HolesVersion++;
    }

    private NearestPointQuery QueryNearestPoint(Vector3 point, float maxDistance, int areaMask)
    {
        var nearest = new NearestPointQuery(point, maxDistance, areaMask);
        foreach (var instance in _meshInstances)
            instance.Search(ref nearest);
        return nearest;
    }

    private static void Add(ReadOnlySpan<NavEdge> edges, List<Vector3> vertices, List<int> indices)
    {
        var first = vertices.Count;
        foreach (var edge in edges)
            vertices.Add(edge.Start);
        for (var i = 2; i < edges.Length; i++)
            indices.AddRange([first, first + i - 1, first + i]);
    }
}

/// <summary>The result of a search for a path. It can be reused for the next search.</summary>
public sealed class NavPath
{
    public PathState State { get; internal set; }

    /// <summary>The waypoints, including the start and the end. Empty if there is no path.</summary>
    public List<Vector3> Waypoints { get; } = [];
}

/// <summary>How far a path leads.</summary>
public enum PathState
{
    /// <summary>There is no navigation mesh at the start or at the end.</summary>
    None,

    /// <summary>The path ends at the reachable point that is nearest to the requested end.</summary>
    Partial,

    Complete,
}
