namespace Platform;

/// <summary>The navigation meshes, with holes where obstacles are. Main thread only.</summary>
public sealed class WaySpace
{
    /// <summary>Maximum distance from a path's start or end to the navigation mesh.</summary>
    private const float EndReach = 1;

    private readonly List<WayGround> _grounds = [];
    private readonly List<WayHole> _holes = [];
    private readonly WaySearch _search = new();

    internal IReadOnlyList<WayHole> Holes => _holes;

    /// <summary>Incremented when a hole is added or removed.</summary>
    internal int HolesVersion { get; private set; }

    public WayGround Add(WayMesh mesh)
    {
        var ground = new WayGround(this, mesh);
        _grounds.Add(ground);
        return ground;
    }

    /// <summary>Removes all navigation meshes, but keeps the obstacles.</summary>
    public void RemoveGrounds() => _grounds.Clear();

    /// <param name="areaMask">The areas to search, with one bit per type.</param>
    /// <param name="nearest">The given point if there is no navigation mesh within the distance.</param>
    public bool FindNearest(Vector3 point, float maximumDistance, int areaMask, out Vector3 nearest)
    {
        var found = Locate(point, maximumDistance, areaMask);
        nearest = found.Ground != null ? found.Place : point;
        return found.Ground != null;
    }

    /// <summary>Finds a short path between two points, on the navigation mesh at the first point.</summary>
    /// <param name="areaMask">The areas that the path may use, with one bit per type.</param>
    /// <param name="path">Receives the path. Its previous contents are removed.</param>
    public WayState FindWay(Vector3 from, Vector3 to, int areaMask, WayPath path)
    {
        path.Corners.Clear();
        path.State = WayState.None;
        var (first, last) = (Locate(from, EndReach, areaMask), Locate(to, EndReach, areaMask));
        if (first.Ground == null || last.Ground == null)
            return WayState.None;

        var graph = first.Ground.Pieces;
        var islands = graph.IslandsOf(areaMask);
        var island = islands[first.Piece];
        path.State = first.Ground == last.Ground && islands[last.Piece] == island ? WayState.Complete : WayState.Partial;
        var (polygon, point) = path.State == WayState.Complete
            ? (last.Piece, last.Place)
            : graph.FindNearest(islands, island, last.Place);
        path.Corners.Add(first.Place);
        _search.Find(graph, first.Piece, first.Place, polygon, point, areaMask, path.Corners);
        return path.State;
    }

    /// <summary>Adds the triangles of all navigation meshes to a list of vertices and a list of indices.</summary>
    public void GetTriangles(List<Vector3> vertices, List<int> indices)
    {
        foreach (var ground in _grounds)
        {
            for (var polygon = 0; polygon < ground.Pieces.Count; polygon++)
                Add(ground.Pieces.SidesOf(polygon), vertices, indices);
        }
    }

    internal bool Has(WayGround ground) => _grounds.Contains(ground);

    internal void Remove(WayGround ground) => _grounds.Remove(ground);

    internal void Add(WayHole hole)
    {
        _holes.Add(hole);
        HolesVersion++;
    }

    internal void Remove(WayHole hole)
    {
        _holes.Remove(hole);
        HolesVersion++;
    }

    private NearestWay Locate(Vector3 point, float maximumDistance, int areaMask)
    {
        var nearest = new NearestWay(point, maximumDistance, areaMask);
        foreach (var ground in _grounds)
            ground.FindNearest(ref nearest);
        return nearest;
    }

    private static void Add(ReadOnlySpan<WaySide> sides, List<Vector3> vertices, List<int> indices)
    {
        var first = vertices.Count;
        foreach (var side in sides)
            vertices.Add(side.Start);
        for (var i = 2; i < sides.Length; i++)
            indices.AddRange([first, first + i - 1, first + i]);
    }
}

/// <summary>The result of a search for a path. It can be reused for the next search.</summary>
public sealed class WayPath
{
    public WayState State { get; internal set; }

    /// <summary>The waypoints, including the start and the end. Empty if there is no path.</summary>
    public List<Vector3> Corners { get; } = [];
}

/// <summary>How far a path leads.</summary>
public enum WayState
{
    /// <summary>There is no navigation mesh at the start or at the end.</summary>
    None,

    /// <summary>The path ends at the reachable point that is nearest to the requested end.</summary>
    Partial,

    Complete,
}
