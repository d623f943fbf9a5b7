namespace Artwork;

/// <summary>The triangles of a surface that faces up everywhere.</summary>
internal sealed class HeightMesh
{
    /// <summary>Thinner triangles would have unreliable normals. Twice their area as seen from above, in world units.</summary>
    private const float MinDoubleArea = 0.2f;

    private readonly List<MeshBuilder.Vertex[]> _triangles = [];

    /// <summary>Three vertices per triangle.</summary>
    public IReadOnlyList<MeshBuilder.Vertex[]> Triangles => _triangles;

    public void Add(MeshBuilder.Vertex a, MeshBuilder.Vertex b, MeshBuilder.Vertex c) =>
        _triangles.Add(GetDoubleArea(a.Position, b.Position, c.Position) > 0 ? [a, b, c] : [a, c, b]);

    /// <summary>Removes vertices inside the outline by merging them with a neighbor.</summary>
    /// <param name="maxError">How far the new surface may be above or below any of the vertices, in world units.</param>
    public void Simplify(float maxError)
    {
        var vertices = _triangles.SelectMany(static triangle => triangle).Distinct().ToArray();
        foreach (var vertex in vertices)
        {
            var around = _triangles.FindAll(triangle => triangle.Contains(vertex));
            var neighbors = around.SelectMany(static triangle => triangle).Where(other => other != vertex).ToLookup(static other => other);
            if (neighbors.Any(static edges => edges.Count() == 1))
                continue;

            // The new triangles cover the same area as the old ones.
            var nearby = FindVerticesWithin(around, vertices);
            var (error, merged) = neighbors.Select(neighbor => Merge(neighbor.Key)).MinBy(static option => option.Error);
            if (error > maxError)
                continue;

            _triangles.RemoveAll(around.Contains);
            _triangles.AddRange(merged);

            (float Error, List<MeshBuilder.Vertex[]> Triangles) Merge(MeshBuilder.Vertex neighbor)
            {
                var triangles = around.FindAll(triangle => !triangle.Contains(neighbor))
                    .ConvertAll(triangle => Array.ConvertAll(triangle, corner => corner == vertex ? neighbor : corner));
                return (triangles.Max(triangle => GetError(triangle, nearby)), triangles);
            }
        }
    }

    /// <summary>Removes everything below height 0.</summary>
    public void CutAtGround()
    {
        var triangles = _triangles.ToArray();
        _triangles.Clear();
        foreach (var triangle in triangles)
        {
            var corners = new List<MeshBuilder.Vertex>();
            for (var i = 0; i < triangle.Length; i++)
            {
                var (start, end) = (triangle[i], triangle[(i + 1) % triangle.Length]);
                if (start.Position.Y > 0)
                    corners.Add(start);
                if (start.Position.Y > 0 != end.Position.Y > 0)
                {
                    // Both triangles at an edge must get equal vertices.
                    var (top, bottom) = start.Position.Y > 0 ? (start, end) : (end, start);
                    var amount = top.Position.Y / (top.Position.Y - bottom.Position.Y);
                    corners.Add(top with
                    {
                        Position = Vector3.Lerp(top.Position, bottom.Position, amount),
                        Color = Vector3.Lerp(top.Color, bottom.Color, amount),
                    });
                }
            }

            for (var i = 2; i < corners.Count; i++)
                _triangles.Add([corners[0], corners[i - 1], corners[i]]);
        }
    }

    /// <summary>The vertices within the bounding box of some triangles, as seen from above.</summary>
    private static MeshBuilder.Vertex[] FindVerticesWithin(List<MeshBuilder.Vertex[]> triangles, MeshBuilder.Vertex[] vertices)
    {
        var corners = triangles.SelectMany(static triangle => triangle).Select(static vertex => vertex.Position).ToArray();
        var (min, max) = (corners.Aggregate(Vector3.Min), corners.Aggregate(Vector3.Max));
        return Array.FindAll(vertices, vertex =>
            vertex.Position.X >= min.X && vertex.Position.X <= max.X && vertex.Position.Z >= min.Z && vertex.Position.Z <= max.Z);
    }

    /// <summary>The largest vertical distance between a triangle and the vertices above and below it.</summary>
    private static float GetError(MeshBuilder.Vertex[] triangle, MeshBuilder.Vertex[] vertices)
    {
        // Vertices often lie exactly on an edge, where rounding must not exclude them.
        const float margin = 0.001f;
        var (a, b, c) = (triangle[0].Position, triangle[1].Position, triangle[2].Position);
        var area = GetDoubleArea(a, b, c);
        if (area < MinDoubleArea)
            return float.PositiveInfinity;

        var error = 0f;
        foreach (var vertex in vertices)
        {
            var point = vertex.Position;
            var (u, v, w) = (GetDoubleArea(point, b, c) / area, GetDoubleArea(a, point, c) / area, GetDoubleArea(a, b, point) / area);
            if (Math.Min(u, Math.Min(v, w)) > -margin)
                error = Math.Max(error, MathF.Abs(a.Y * u + b.Y * v + c.Y * w - point.Y));
        }

        return error;
    }

    /// <summary>Twice the area of a triangle as seen from above. Negative if it faces down.</summary>
    private static float GetDoubleArea(Vector3 a, Vector3 b, Vector3 c) => Vector3.Cross(b - a, c - a).Y;
}
