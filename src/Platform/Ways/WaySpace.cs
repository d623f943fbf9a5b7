namespace Platform;

/// <summary>All ground that figures can walk on, without what stands in their way. Main thread only.</summary>
public sealed class WaySpace
{
    /// <summary>How far off the ground a way may begin and end.</summary>
    private const float EndReach = 1;

    private readonly List<WayGround> _grounds = [];
    private readonly List<WayHole> _holes = [];
    private readonly WaySearch _search = new();

    internal IReadOnlyList<WayHole> Holes => _holes;

    /// <summary>Counts the changes of the holes.</summary>
    internal int HolesVersion { get; private set; }

    public WayGround Add(WayMesh mesh)
    {
        var ground = new WayGround(this, mesh);
        _grounds.Add(ground);
        return ground;
    }

    /// <summary>Removes all ground; what stands on it stays.</summary>
    public void RemoveGrounds() => _grounds.Clear();

    /// <param name="areaMask">The kinds of ground that count, one bit each.</param>
    /// <param name="nearest">The point itself when there is no ground within the distance.</param>
    public bool FindNearest(Vector3 point, float maximumDistance, int areaMask, out Vector3 nearest)
    {
        var found = Locate(point, maximumDistance, areaMask);
        nearest = found.Ground != null ? found.Place : point;
        return found.Ground != null;
    }

    /// <summary>Finds a short way between two places, on the ground that the first lies on.</summary>
    /// <param name="areaMask">The kinds of ground that count, one bit each.</param>
    /// <param name="path">Filled anew.</param>
    public WayState FindWay(Vector3 from, Vector3 to, int areaMask, WayPath path)
    {
        path.Corners.Clear();
        path.State = WayState.None;
        var (first, last) = (Locate(from, EndReach, areaMask), Locate(to, EndReach, areaMask));
        if (first.Ground == null || last.Ground == null)
            return WayState.None;

        var pieces = first.Ground.Pieces;
        var islands = pieces.IslandsOf(areaMask);
        var island = islands[first.Piece];
        path.State = first.Ground == last.Ground && islands[last.Piece] == island ? WayState.Complete : WayState.Partial;
        var (piece, place) = path.State == WayState.Complete
            ? (last.Piece, last.Place)
            : pieces.FindNearest(islands, island, last.Place);
        path.Corners.Add(first.Place);
        _search.Find(pieces, first.Piece, first.Place, piece, place, areaMask, path.Corners);
        return path.State;
    }

    /// <summary>Adds the triangles of all ground to a list of places and one of corners, which count those places from 0.</summary>
    public void GetTriangles(List<Vector3> places, List<int> corners)
    {
        foreach (var ground in _grounds)
        {
            for (var piece = 0; piece < ground.Pieces.Count; piece++)
                Add(ground.Pieces.SidesOf(piece), places, corners);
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

    private static void Add(ReadOnlySpan<WaySide> sides, List<Vector3> places, List<int> corners)
    {
        var first = places.Count;
        foreach (var side in sides)
            places.Add(side.Start);
        for (var i = 2; i < sides.Length; i++)
            corners.AddRange([first, first + i - 1, first + i]);
    }
}
