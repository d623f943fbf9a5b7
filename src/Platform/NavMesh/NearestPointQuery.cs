namespace Platform;

/// <summary>Finds the point on the navigation meshes that is nearest to a position.</summary>
internal struct NearestPointQuery(Vector3 point, float maximumDistance, int areaMask) : IAabbQuery
{
    private NavMeshInstance _searched = null!;
    private NavGraph _graph = null!;
    private int[] _firstPolygon = null!;

    /// <summary>Null until a point was found.</summary>
    public NavMeshInstance? Mesh { get; private set; }

    public int Polygon { get; private set; }

    public Vector3 Point { get; private set; }

    public float MaxDistance { get; private set; } = maximumDistance;

    public readonly float DistanceTo(Vector3 min, Vector3 max) => Vector3.Distance(point, Vector3.Clamp(point, min, max));

    /// <summary>Continues the search on another navigation mesh.</summary>
    /// <param name="firstPolygon">For each triangle, the index of its first polygon. The last item is the number of polygons.</param>
    public void Enter(NavMeshInstance mesh, NavGraph graph, int[] firstPolygon) =>
        (_searched, _graph, _firstPolygon) = (mesh, graph, firstPolygon);

    public void Visit(int item)
    {
        for (var polygon = _firstPolygon[item]; polygon < _firstPolygon[item + 1]; polygon++)
        {
            if ((_graph.Polygons[polygon].AreaBit & areaMask) == 0)
                continue;

            var candidate = _graph.Nearest(polygon, point);
            var distance = Vector3.Distance(point, candidate);
            if (distance < MaxDistance || Mesh == null && distance <= MaxDistance)
                (Mesh, Polygon, Point, MaxDistance) = (_searched, polygon, candidate, distance);
        }
    }
}
