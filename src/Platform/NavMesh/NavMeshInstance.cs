namespace Platform;

/// <summary>A navigation mesh that was added to the world.</summary>
public sealed class NavMeshInstance
{
    private readonly NavSystem _navSystem;
    private readonly Triangle[] _triangles;
    private readonly AabbTree _triangleTree = new();
    private readonly NavGraph _graph = new();

    /// <summary>Number of <see cref="NavEdge.LineId"/> values that the triangles use. Holes add more.</summary>
    private readonly int _triangleLineCount;

    /// <summary>For each triangle, the index of its first polygon. The last item is the number of polygons.</summary>
    private readonly int[] _firstPolygonsByTriangle;
    private int _holesVersion = -1;

    /// <summary>Whether the graph has holes. Initially true, since the first rebuild must not be skipped.</summary>
    private bool _hasHoles = true;

    internal NavMeshInstance(NavSystem navSystem, NavMesh mesh)
    {
        _navSystem = navSystem;
        var vertices = new Vector3[mesh.Vertices.Length];
        for (var i = 0; i < vertices.Length; i++)
            vertices[i] = mesh.Position + Vector3.Transform(mesh.Vertices[i], mesh.Rotation);

        var lineIds = new Dictionary<(Vector3, Vector3), int>();
        var triangles = new List<Triangle>();
        for (var i = 0; i < mesh.Areas.Length; i++)
        {
            var indices = mesh.Triangles.Slice(i * 3, 3);
            var (a, b, c) = (vertices[indices[0]], vertices[indices[1]], vertices[indices[2]]);
            var area = NavMath.GetOrientation(a, b, c);
            if (area == 0)
                continue;

            if (area > 0)
                (b, c) = (c, b);
            triangles.Add(new Triangle([CreateEdge(a, b), CreateEdge(b, c), CreateEdge(c, a)], 1 << mesh.Areas[i]));
        }

        _triangles = [.. triangles];
        _firstPolygonsByTriangle = new int[_triangles.Length + 1];
        _triangleLineCount = lineIds.Count;
        _triangleTree.Build(Array.ConvertAll(_triangles, static triangle => triangle.Box));

        NavEdge CreateEdge(Vector3 start, Vector3 end)
        {
            var key = IsBefore(start, end) ? (start, end) : (end, start);
            if (!lineIds.TryGetValue(key, out var lineId))
                lineIds[key] = lineId = lineIds.Count;
            return new NavEdge(start, lineId);
        }
    }

    /// <summary>False once the mesh has been removed.</summary>
    public bool IsValid => _navSystem.Contains(this);

    internal NavGraph Graph
    {
        get
        {
            if (_holesVersion != _navSystem.HolesVersion)
                Rebuild();
            return _graph;
        }
    }

    /// <summary>Removes the mesh, unless it was already removed.</summary>
    public void Remove() => _navSystem.Remove(this);

    /// <summary>Searches for a point that is nearer than the one found so far.</summary>
    internal void Search(ref NearestPointQuery query)
    {
        query.SetSearchedMesh(this, Graph, _firstPolygonsByTriangle);
        _triangleTree.Search(ref query);
    }

    private static bool IsBefore(Vector3 a, Vector3 b) => a.X != b.X ? a.X < b.X : a.Z != b.Z ? a.Z < b.Z : a.Y < b.Y;

    private void Rebuild()
    {
        _holesVersion = _navSystem.HolesVersion;
        var holes = FindHolesByTriangle();
        if (holes.Count == 0 && !_hasHoles)
            return;

        _hasHoles = holes.Count > 0;
        _graph.Clear();
        var lineCount = _triangleLineCount;
        for (var i = 0; i < _triangles.Length; i++)
        {
            var triangle = _triangles[i];
            _firstPolygonsByTriangle[i] = _graph.Count;
            if (!holes.TryGetValue(i, out var found))
            {
                _graph.Add(triangle.Edges, triangle.AreaBit);
                continue;
            }

            List<NavEdge[]> polygons = [triangle.Edges];
            foreach (var hole in found)
                polygons = PolygonClipper.CutHole(polygons, hole, ref lineCount);
            foreach (var polygon in polygons)
                _graph.Add(polygon, triangle.AreaBit);
        }

        _firstPolygonsByTriangle[^1] = _graph.Count;
    }

    /// <summary>Returns the holes that may overlap each triangle, by the triangle's index.</summary>
    private Dictionary<int, List<NavHole>> FindHolesByTriangle()
    {
        var found = new Dictionary<int, List<NavHole>>();
        foreach (var hole in _navSystem.Holes)
        {
            var search = new OverlapQuery(hole, _triangles, found);
            _triangleTree.Search(ref search);
        }

        return found;
    }

    /// <summary>A triangle in the world, clockwise as seen from above.</summary>
    private sealed record Triangle(NavEdge[] Edges, int AreaBit)
    {
        public Bounds Box => Bounds.FromMinMax(
            Vector3.Min(Vector3.Min(Edges[0].Start, Edges[1].Start), Edges[2].Start),
            Vector3.Max(Vector3.Max(Edges[0].Start, Edges[1].Start), Edges[2].Start));
    }

    private readonly struct OverlapQuery(NavHole hole, Triangle[] triangles, Dictionary<int, List<NavHole>> holesByTriangle) : IAabbQuery
    {
        public float MaxDistance => 0;

        public float GetDistanceToBox(Vector3 min, Vector3 max) =>
            Vector3.LessThanOrEqualAll(min, hole.Box.Max) && Vector3.GreaterThanOrEqualAll(max, hole.Box.Min) ? 0 : 1;

        public void Visit(int boxIndex)
        {
            var box = triangles[boxIndex].Box;
            if (GetDistanceToBox(box.Min, box.Max) > 0)
                return;

            if (!holesByTriangle.TryGetValue(boxIndex, out var holes))
                holesByTriangle[boxIndex] = holes = [];
            holes.Add(hole);
        }
    }
}
