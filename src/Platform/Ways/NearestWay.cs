namespace Platform;

/// <summary>Finds the point on the navigation meshes that is nearest to a position.</summary>
internal struct NearestWay(Vector3 point, float maximumDistance, int areaMask) : IBoxSearch
{
    private WayGround _searched = null!;
    private WayPieces _graph = null!;
    private int[] _firstPolygon = null!;

    /// <summary>Null until a point was found.</summary>
    public WayGround? Ground { get; private set; }

    public int Piece { get; private set; }

    public Vector3 Place { get; private set; }

    public float Reach { get; private set; } = maximumDistance;

    public readonly float DistanceTo(Vector3 min, Vector3 max) => Vector3.Distance(point, Vector3.Clamp(point, min, max));

    /// <summary>Continues the search on another navigation mesh.</summary>
    /// <param name="firstPolygon">For each triangle, the index of its first polygon. The last item is the number of polygons.</param>
    public void Enter(WayGround ground, WayPieces graph, int[] firstPolygon) =>
        (_searched, _graph, _firstPolygon) = (ground, graph, firstPolygon);

    public void Visit(int item)
    {
        for (var polygon = _firstPolygon[item]; polygon < _firstPolygon[item + 1]; polygon++)
        {
            if ((_graph.All[polygon].AreaBit & areaMask) == 0)
                continue;

            var candidate = _graph.Nearest(polygon, point);
            var distance = Vector3.Distance(point, candidate);
            if (distance < Reach || Ground == null && distance <= Reach)
                (Ground, Piece, Place, Reach) = (_searched, polygon, candidate, distance);
        }
    }
}
