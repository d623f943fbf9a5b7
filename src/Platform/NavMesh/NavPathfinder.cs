using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>Finds a path with A*, and straightens it with the funnel algorithm. Memory is reused by the next search.</summary>
internal sealed class NavPathfinder
{
    /// <summary>Weight of the A* heuristic. Above 1, the search is faster, but paths can be slightly longer.</summary>
    private const float HeuristicWeight = 1.1f;

    private readonly PriorityQueue<int, float> _open = new();
    private readonly List<(Vector3 Left, Vector3 Right)> _portals = [];
    private Step[] _steps = [];
    private int _searchId;

    /// <summary>Adds all waypoints after the start. There must be a path.</summary>
    public void Find(NavGraph graph, int first, Vector3 from, int last, Vector3 to, int areaMask, List<Vector3> waypoints)
    {
        if (!IsStraight(graph, first, MoveInside(graph, first, from), last, MoveInside(graph, last, to), areaMask))
            FindDetour(graph, first, from, last, to, areaMask, waypoints);
        AddWaypoint(waypoints, to);
    }

    /// <summary>Whether the direct line is free. A* alone might return a path with bends on open ground that has many polygons.</summary>
    private static bool IsStraight(NavGraph graph, int first, Vector3 from, int last, Vector3 to, int areaMask)
    {
        var polygons = graph.Polygons;
        var portals = graph.Portals;
        var polygon = first;
        for (var count = 0; polygon != last; count++)
        {
            // A vertex on the line counts as left of it. Otherwise, the loop could go back and forth along an edge, and a target directly
            // above the start would count as reachable in a straight line.
            var index = polygons[polygon].FirstPortal;
            while (index >= 0 && !((polygons[portals[index].TargetPolygon].AreaBit & areaMask) != 0
                && NavMath.Orientation(from, to, portals[index].Left) >= 0 && NavMath.Orientation(from, to, portals[index].Right) < 0))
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

    private void FindDetour(NavGraph graph, int first, Vector3 from, int last, Vector3 to, int areaMask, List<Vector3> waypoints)
    {
        RunAStar(graph, first, from, last, to, areaMask);
        _portals.Clear();
        _portals.Add((to, to));
        for (var polygon = last; polygon != first; polygon = _steps[polygon].PreviousPolygon)
        {
            var portal = graph.Portals[_steps[polygon].Portal];
            _portals.Add((portal.Left, portal.Right));
        }

        _portals.Reverse();
        PullString(from, waypoints);
    }

    /// <summary>Runs A* from the first polygon until it reaches the last one.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void RunAStar(NavGraph graph, int first, Vector3 from, int last, Vector3 to, int areaMask)
    {
        if (_steps.Length < graph.Count)
            _steps = new Step[graph.Count * 2];
        var polygons = graph.Polygons;
        var portals = graph.Portals;
        var (steps, search) = (_steps, ++_searchId);
        steps[first] = new Step { SearchId = search, Entry = from };
        _open.Clear();
        _open.Enqueue(first, 0);
        while (_open.TryDequeue(out var polygon, out _) && polygon != last)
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

                var entry = NavMath.GetPortalCrossing(step.Entry, to, portal.Left, portal.Right);
                var length = step.Length + Vector3.Distance(step.Entry, entry);
                if (!isNew && next.Length <= length)
                    continue;

                next = new Step { SearchId = search, Entry = entry, Length = length, PreviousPolygon = polygon, Portal = index };
                _open.Enqueue(portal.TargetPolygon, length + Vector3.Distance(entry, to) * HeuristicWeight);
            }
        }
    }

    /// <summary>
    /// The funnel algorithm: narrows the view from the last waypoint with each
    /// portal. If a portal is out of view, the path bends at the edge of the view.
    /// </summary>
    private void PullString(Vector3 from, List<Vector3> waypoints)
    {
        var (apex, left, right) = (from, from, from);
        var (leftPortal, rightPortal) = (-1, -1);
        for (var i = 0; i < _portals.Count; i++)
        {
            var (nextLeft, nextRight) = _portals[i];
            var narrowsRight = NavMath.Orientation(apex, right, nextRight) >= 0;
            var narrowsLeft = NavMath.Orientation(apex, left, nextLeft) <= 0;
            if (narrowsRight && apex != right && NavMath.Orientation(apex, left, nextRight) > 0)
                (apex, i) = (left, leftPortal);
            else if (narrowsLeft && apex != left && NavMath.Orientation(apex, right, nextLeft) < 0)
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
    private struct Step
    {
        /// <summary>ID of the search that wrote this entry. For other searches, the entry is invalid.</summary>
        public int SearchId;
        public bool IsClosed;
        public int PreviousPolygon;
        public int Portal;

        /// <summary>Where the path enters the polygon.</summary>
        public Vector3 Entry;

        /// <summary>Length of the path up to the entry.</summary>
        public float Length;
    }
}
