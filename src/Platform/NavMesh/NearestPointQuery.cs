namespace Platform;

/// <summary>Finds the point on the navigation meshes that is nearest to a position.</summary>
internal struct NearestPointQuery(Vector3 point, float maximumDistance, int areaMask) : IAabbQuery
{
    private NavMeshInstance _searchedMesh = null!;
    private NavGraph _graph = null!;
    private int[] _firstPolygons = null!;

    /// <summary>Null until a point was found.</summary>
    public NavMeshInstance? Mesh { get; private set; }

    public int Polygon { get; private set; }

    public Vector3 Point { get; private set; }

    public float MaxDistance { get; private set; } = maximumDistance;

    public readonly float DistanceTo(Vector3 min, Vector3 max) => Vector3.Distance(point, Vector3.Clamp(point, min, max));

    /// <summary>Continues the search on another navigation mesh.</summary>
    /// <param name="firstPolygons">For each triangle, the index of its first polygon. The last item is the number of polygons.</param>
    public void SetMesh(NavMeshInstance mesh, NavGraph graph, int[] firstPolygons) =>
        (_searchedMesh, _graph, _firstPolygons) = (mesh, graph, firstPolygons);

    public void Visit(int item)
    {
        for (var polygon = _firstPolygons[item]; polygon < _firstPolygons[item + 1]; polygon++)
        {
            if ((_graph.Polygons[polygon].AreaBit & areaMask) == 0)
                continue;

            var candidate = _graph.GetNearestPoint(polygon, point);
            var distance = Vector3.Distance(point, candidate);
            if (distance < MaxDistance || Mesh == null && distance <= MaxDistance)
                (Mesh, Polygon, Point, MaxDistance) = (_searchedMesh, polygon, candidate, distance);
        }
    }
}
