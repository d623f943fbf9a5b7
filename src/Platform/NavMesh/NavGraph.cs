using System.Runtime.InteropServices;

namespace Platform;

/// <summary>The polygons of a navigation mesh, and the portals between them.</summary>
internal sealed class NavGraph
{
    /// <summary>Polygons whose edges overlap by less than this aren't connected.</summary>
    private const float MinPortalWidth = 1e-3f;

    private readonly List<NavPolygon> _polygons = [];
    private readonly List<NavPortal> _portals = [];
    private readonly List<NavEdge> _edges = [];

    /// <summary>For each edge, its polygon and the previous edge on the same line, or -1.</summary>
    private readonly List<(int Polygon, int Earlier)> _edgeLinks = [];

    /// <summary>For each line, the index of the last edge that was added, or -1.</summary>
    private readonly List<int> _lastEdgesByLine = [];

    /// <summary>Results of <see cref="GetIslandIds"/>, by area mask.</summary>
    private readonly Dictionary<int, int[]> _islandIdsByMask = [];

    public int Count => _polygons.Count;

    public ReadOnlySpan<NavPolygon> Polygons => CollectionsMarshal.AsSpan(_polygons);

    public ReadOnlySpan<NavPortal> Portals => CollectionsMarshal.AsSpan(_portals);

    public ReadOnlySpan<NavEdge> GetEdges(int polygonIndex) =>
        CollectionsMarshal.AsSpan(_edges).Slice(_polygons[polygonIndex].FirstEdge, _polygons[polygonIndex].EdgeCount);

    public void Clear()
    {
        _polygons.Clear();
        _portals.Clear();
        _edges.Clear();
        _edgeLinks.Clear();
        _lastEdgesByLine.Clear();
        _islandIdsByMask.Clear();
    }

    public void Add(ReadOnlySpan<NavEdge> edges, int areaBit)
    {
        var polygon = _polygons.Count;
        _polygons.Add(new NavPolygon { FirstEdge = _edges.Count, EdgeCount = edges.Length, AreaBit = areaBit, FirstPortal = -1 });
        foreach (var edge in edges)
        {
            while (_lastEdgesByLine.Count <= edge.LineId)
                _lastEdgesByLine.Add(-1);

            _edgeLinks.Add((polygon, _lastEdgesByLine[edge.LineId]));
            _lastEdgesByLine[edge.LineId] = _edges.Count;
            _edges.Add(edge);
        }

        for (var edge = _edges.Count - edges.Length; edge < _edges.Count; edge++)
        {
            for (var other = _edgeLinks[edge].Earlier; other >= 0; other = _edgeLinks[other].Earlier)
                ConnectIfOverlapping(edge, other);
        }
    }

    /// <summary>
    /// Returns an island ID for each polygon. Two polygons have the same ID if a path through the given areas connects them. Polygons in
    /// other areas have 0.
    /// </summary>
    public int[] GetIslandIds(int areaMask)
    {
        if (!_islandIdsByMask.TryGetValue(areaMask, out var islands))
            _islandIdsByMask[areaMask] = islands = ComputeIslandIds(areaMask);
        return islands;
    }

    /// <summary>Returns the polygon's point that is nearest to the given point.</summary>
    public Vector3 GetNearestPoint(int polygonIndex, Vector3 point)
    {
        var edges = GetEdges(polygonIndex);
        var nearest = NavMath.GetNearestPoint(point, edges[0].Start, edges[1].Start, edges[2].Start);
        for (var i = 3; i < edges.Length; i++)
        {
            var candidate = NavMath.GetNearestPoint(point, edges[0].Start, edges[i - 1].Start, edges[i].Start);
            if (Vector3.DistanceSquared(point, candidate) < Vector3.DistanceSquared(point, nearest))
                nearest = candidate;
        }

        return nearest;
    }

    /// <summary>Returns the island's point that is nearest to the given point, and its polygon.</summary>
    public (int Polygon, Vector3 Point) FindNearestInIsland(int[] islandIds, int islandId, Vector3 point)
    {
        var (nearest, nearestPoint, distance) = (-1, point, float.PositiveInfinity);
        for (var polygon = 0; polygon < islandIds.Length; polygon++)
        {
            if (islandIds[polygon] != islandId)
                continue;

            var candidate = GetNearestPoint(polygon, point);
            if (Vector3.DistanceSquared(candidate, point) < distance)
                (nearest, nearestPoint, distance) = (polygon, candidate, Vector3.DistanceSquared(candidate, point));
        }

        return (nearest, nearestPoint);
    }

    private int[] ComputeIslandIds(int areaMask)
    {
        var islands = new int[_polygons.Count];
        var pending = new Stack<int>();
        for (var first = 0; first < islands.Length; first++)
        {
            Visit(first, first + 1);
            while (pending.TryPop(out var polygon))
            {
                for (var portal = _polygons[polygon].FirstPortal; portal >= 0; portal = _portals[portal].NextPortal)
                    Visit(_portals[portal].TargetPolygon, first + 1);
            }
        }

        return islands;

        void Visit(int polygon, int island)
        {
            if (islands[polygon] != 0 || (_polygons[polygon].AreaBit & areaMask) == 0)
                return;

            islands[polygon] = island;
            pending.Push(polygon);
        }
    }

    /// <summary>Connects two edges on the same line if they overlap.</summary>
    private void ConnectIfOverlapping(int edgeIndex, int otherEdgeIndex)
    {
        var (polygon, otherPolygon) = (_edgeLinks[edgeIndex].Polygon, _edgeLinks[otherEdgeIndex].Polygon);
        if (polygon == otherPolygon)
            return;

        var start = _edges[edgeIndex].Start;
        var along = GetEdgeEnd(edgeIndex) - start;
        var length = along.Length();
        var otherStart = Vector3.Dot(_edges[otherEdgeIndex].Start - start, along) / (length * length);
        var otherEnd = Vector3.Dot(GetEdgeEnd(otherEdgeIndex) - start, along) / (length * length);
        var (low, high) = (Math.Clamp(Math.Min(otherStart, otherEnd), 0, 1), Math.Clamp(Math.Max(otherStart, otherEnd), 0, 1));
        if (!((high - low) * length >= MinPortalWidth))
            return;

        var (left, right) = (start + along * low, start + along * high);
        AddPortal(polygon, otherPolygon, left, right);
        AddPortal(otherPolygon, polygon, right, left);
    }

    private Vector3 GetEdgeEnd(int edgeIndex)
    {
        var polygon = _polygons[_edgeLinks[edgeIndex].Polygon];
        return _edges[edgeIndex + 1 < polygon.FirstEdge + polygon.EdgeCount ? edgeIndex + 1 : polygon.FirstEdge].Start;
    }

    private void AddPortal(int fromPolygon, int toPolygon, Vector3 left, Vector3 right)
    {
        ref var polygon = ref CollectionsMarshal.AsSpan(_polygons)[fromPolygon];
        _portals.Add(new NavPortal(toPolygon, left, right, polygon.FirstPortal));
        polygon.FirstPortal = _portals.Count - 1;
    }
}

/// <summary>A portal from one polygon to the next. Left and right are relative to that direction.</summary>
/// <param name="TargetPolygon">Index of the next polygon.</param>
/// <param name="NextPortal">Index of the next portal from the same polygon, or -1.</param>
internal readonly record struct NavPortal(int TargetPolygon, Vector3 Left, Vector3 Right, int NextPortal);

/// <summary>A convex polygon. Its edges are in clockwise order, as seen from above.</summary>
internal struct NavPolygon
{
    public int FirstEdge;
    public int EdgeCount;

    /// <summary>The area type, as one bit of a mask.</summary>
    public int AreaBit;

    /// <summary>Index of the first portal, or -1.</summary>
    public int FirstPortal;
}

/// <summary>An edge of a polygon. It ends where the next edge starts.</summary>
/// <param name="LineId">ID of the line on which the edge lies. Polygons can only be connected at edges on the same line.</param>
internal readonly record struct NavEdge(Vector3 Start, int LineId);
