using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>Finds a path with A*, and straightens it with the funnel algorithm. Memory is reused by the next search.</summary>
internal sealed class NavPathfinder
{
    /// <summary>Weight of the A* heuristic. Above 1, the search is faster, but paths can be slightly longer.</summary>
    private const float HeuristicWeight = 1.1f;

    private readonly PriorityQueue<int, float> _openPolygons = new();
    private readonly List<(Vector3 Left, Vector3 Right)> _pathPortals = [];
    private SearchNode[] _searchNodes = [];
    private int _searchId;

    /// <summary>Adds all waypoints after the start. There must be a path.</summary>
    public void AppendPath(
        NavGraph graph, int startPolygon, Vector3 start, int endPolygon, Vector3 end, int areaMask, List<Vector3> waypoints)
    {
        var (innerStart, innerEnd) = (MoveInside(graph, startPolygon, start), MoveInside(graph, endPolygon, end));
        if (!IsStraightPathFree(graph, startPolygon, innerStart, endPolygon, innerEnd, areaMask))
            AppendDetour(graph, startPolygon, start, endPolygon, end, areaMask, waypoints);
        AddWaypoint(waypoints, end);
    }

    /// <summary>
    /// Whether the straight line is free. A* alone might find a path with bends even on open ground, if that has many polygons.
    /// </summary>
    private static bool IsStraightPathFree(NavGraph graph, int startPolygon, Vector3 start, int endPolygon, Vector3 end, int areaMask)
    {
        var polygons = graph.Polygons;
        var portals = graph.Portals;
        var polygon = startPolygon;
        for (var count = 0; polygon != endPolygon; count++)
        {
            // A vertex on the line counts as left of it. Otherwise, the loop could go back and forth along an edge, and a target directly
            // above the start would count as reachable in a straight line.
            var index = polygons[polygon].FirstPortal;
            while (index >= 0 && !((polygons[portals[index].TargetPolygon].AreaBit & areaMask) != 0
                && NavMath.GetOrientation(start, end, portals[index].Left) >= 0
                && NavMath.GetOrientation(start, end, portals[index].Right) < 0))
            {
                index = portals[index].NextPortal;
            }

            // Rounding errors must not cause an endless loop.
            if (index < 0 || count == polygons.Length)
                return false;
            polygon = portals[index].TargetPolygon;
        }

        return true;
    }

    /// <summary>Moves a point slightly into its polygon. From a vertex or along an edge, the line might never cross the polygon.</summary>
    private static Vector3 MoveInside(NavGraph graph, int polygon, Vector3 point)
    {
        var center = Vector3.Zero;
        var edges = graph.GetEdges(polygon);
        foreach (var edge in edges)
            center += edge.Start / edges.Length;
        return Vector3.Lerp(point, center, Math.Min(1e-3f, 1e-3f / Vector3.Distance(point, center)));
    }

    private void AppendDetour(
        NavGraph graph, int startPolygon, Vector3 start, int endPolygon, Vector3 end, int areaMask, List<Vector3> waypoints)
    {
        RunAStar(graph, startPolygon, start, endPolygon, end, areaMask);
        _pathPortals.Clear();
        _pathPortals.Add((end, end));
        for (var polygon = endPolygon; polygon != startPolygon; polygon = _searchNodes[polygon].PreviousPolygon)
        {
            var portal = graph.Portals[_searchNodes[polygon].EntryPortal];
            _pathPortals.Add((portal.Left, portal.Right));
        }

        _pathPortals.Reverse();
        PullString(start, waypoints);
    }

    /// <summary>Runs A* from the first polygon until it reaches the last one.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void RunAStar(NavGraph graph, int startPolygon, Vector3 start, int endPolygon, Vector3 end, int areaMask)
    {
        if (_searchNodes.Length < graph.Count)
            _searchNodes = new SearchNode[graph.Count * 2];
        var polygons = graph.Polygons;
        var portals = graph.Portals;
        var (steps, search) = (_searchNodes, ++_searchId);
        steps[startPolygon] = new SearchNode { SearchId = search, EntryPoint = start };
        _openPolygons.Clear();
        _openPolygons.Enqueue(startPolygon, 0);
        while (_openPolygons.TryDequeue(out var polygon, out _) && polygon != endPolygon)
        {
            ref var step = ref steps[polygon];
            if (step.IsClosed)
                continue;

            step.IsClosed = true;
            for (var index = polygons[polygon].FirstPortal; index >= 0; index = portals[index].NextPortal)
            {
                ref readonly var portal = ref portals[index];
                ref var next = ref steps[portal.TargetPolygon];
                var isNew = next.SearchId != search;
                if ((polygons[portal.TargetPolygon].AreaBit & areaMask) == 0 || !isNew && next.IsClosed)
                    continue;

                var entry = NavMath.GetPortalCrossing(step.EntryPoint, end, portal.Left, portal.Right);
                var length = step.Length + Vector3.Distance(step.EntryPoint, entry);
                if (!isNew && next.Length <= length)
                    continue;

                next = new SearchNode
                {
                    SearchId = search, EntryPoint = entry, Length = length, PreviousPolygon = polygon, EntryPortal = index,
                };
                _openPolygons.Enqueue(portal.TargetPolygon, length + Vector3.Distance(entry, end) * HeuristicWeight);
            }
        }
    }

    /// <summary>
    /// The funnel algorithm: narrows the view from the last waypoint with each
    /// portal. If a portal is out of view, the path bends at the edge of the view.
    /// </summary>
    private void PullString(Vector3 start, List<Vector3> waypoints)
    {
        var (apex, left, right) = (start, start, start);
        var (leftPortal, rightPortal) = (-1, -1);
        for (var i = 0; i < _pathPortals.Count; i++)
        {
            var (nextLeft, nextRight) = _pathPortals[i];
            var narrowsRight = NavMath.GetOrientation(apex, right, nextRight) >= 0;
            var narrowsLeft = NavMath.GetOrientation(apex, left, nextLeft) <= 0;
            if (narrowsRight && apex != right && NavMath.GetOrientation(apex, left, nextRight) > 0)
                (apex, i) = (left, leftPortal);
            else if (narrowsLeft && apex != left && NavMath.GetOrientation(apex, right, nextLeft) < 0)
                (apex, i) = (right, rightPortal);
            else
            {
                if (narrowsRight)
                    (right, rightPortal) = (nextRight, i);
                if (narrowsLeft)
                    (left, leftPortal) = (nextLeft, i);
                continue;
            }

            AddWaypoint(waypoints, apex);
            (left, right, leftPortal, rightPortal) = (apex, apex, i, i);
        }
    }

    private static void AddWaypoint(List<Vector3> waypoints, Vector3 point)
    {
        if (!waypoints[^1].IsCloseTo(point))
            waypoints.Add(point);
    }

    /// <summary>How the search has reached a polygon.</summary>
    private struct SearchNode
    {
        /// <summary>ID of the search that wrote this entry. For other searches, the entry is invalid.</summary>
        public int SearchId;
        public bool IsClosed;
        public int PreviousPolygon;
        public int EntryPortal;

        /// <summary>Where the path enters the polygon.</summary>
        public Vector3 EntryPoint;

        /// <summary>Length of the path up to the entry.</summary>
        public float Length;
    }
}
