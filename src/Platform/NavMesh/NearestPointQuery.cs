namespace Platform;

/// <summary>Finds the point on the navigation meshes that is nearest to a position.</summary>
internal struct NearestPointQuery(Vector3 point, float maxDistance, int areaMask) : IAabbQuery
{
    private NavMeshInstance _searchedMesh = null!;
    private NavGraph _graph = null!;
    private int[] _firstPolygonsByTriangle = null!;

    /// <summary>Null until a point was found.</summary>
    public NavMeshInstance? NearestMesh { get; private set; }

    public int NearestPolygon { get; private set; }

    public Vector3 NearestPoint { get; private set; }

    public float MaxDistance { get; private set; } = maxDistance;

    public readonly float GetDistanceToBox(Vector3 min, Vector3 max) => Vector3.Distance(point, Vector3.Clamp(point, min, max));

    /// <summary>Continues the search on another navigation mesh.</summary>
    /// <param name="firstPolygonsByTriangle">
    /// For each triangle, the index of its first polygon. The last item is the number of polygons.
    /// </param>
    public void SetSearchedMesh(NavMeshInstance mesh, NavGraph graph, int[] firstPolygonsByTriangle) =>
        (_searchedMesh, _graph, _firstPolygonsByTriangle) = (mesh, graph, firstPolygonsByTriangle);

    public void Visit(int boxIndex)
    {
        for (var polygon = _firstPolygonsByTriangle[boxIndex]; polygon < _firstPolygonsByTriangle[boxIndex + 1]; polygon++)
        {
            if ((_graph.Polygons[polygon].AreaBit & areaMask) == 0)
                continue;

            var candidate = _graph.GetNearestPoint(polygon, point);
            var distance = Vector3.Distance(point, candidate);
            if (distance < MaxDistance || NearestMesh == null && distance <= MaxDistance)
                (NearestMesh, NearestPolygon, NearestPoint, MaxDistance) = (_searchedMesh, polygon, candidate, distance);
        }
    }
}
