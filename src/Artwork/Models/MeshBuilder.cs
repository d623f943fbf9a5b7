using System.Globalization;
using System.Text;

namespace Artwork;

/// <summary>Builds a mesh with vertex colors, in world units. Its base is at height 0.</summary>
internal sealed partial class MeshBuilder
{
    public static readonly Vector3 SnowColor = new(0.93f, 0.96f, 1);

    /// <summary>Directions to the camera, from the corners of the screen and at all zoom levels.</summary>
    private static readonly Vector3[] s_viewDirections =
        [new(-0.6f, 0.4f, -0.9f), new(0.6f, 0.4f, -0.9f), new(-0.6f, 1, -0.2f), new(0.6f, 1, -0.2f)];

    private readonly List<Vertex> _vertices = [];
    private readonly List<Vertex> _decals = [];
    private readonly Random _random;
    private int _surfaceCount;

    public MeshBuilder(int seed) => _random = new Random(seed);

    /// <summary>Overrides the model's material.</summary>
    public string? Material { get; init; }

    /// <summary>The amount of snow on foliage, from 0 to 1.</summary>
    public float SnowOnLeaves { get; init; }

    /// <summary>Three vertices per triangle.</summary>
    public IReadOnlyList<Vertex> Vertices => _vertices;

    /// <summary>Vertices of decals, which are drawn on the ground and can be transparent.</summary>
    public IReadOnlyList<Vertex> Decals => _decals;

    public bool HasDecals => _decals.Count > 0;

    public float Random(float from, float to) => from + (to - from) * _random.NextSingle();

    /// <summary>Starts a smooth surface. Triangles with its id share their vertices, and therefore their normals.</summary>
    public int CreateSurfaceId() => ++_surfaceCount;

    /// <summary>Adds a triangle that is visible from the side to which <paramref name="outwards"/> points.</summary>
    public void Add(Vector3 a, Vector3 b, Vector3 c, Vector3 outwards, Vector3 tint, float sway = 0)
    {
        if (Vector3.Dot(Vector3.Cross(b - a, c - a), outwards) < 0)
            (b, c) = (c, b);
        Add(new Vertex(a, tint, sway), new Vertex(b, tint, sway), new Vertex(c, tint, sway));
    }

    /// <summary>Adds a triangle that is visible from above.</summary>
    public void AddUpwardTriangle(Vertex a, Vertex b, Vertex c) => AddUpwardTriangle(_vertices, a, b, c);

    public void AddDecalTriangle(Vertex a, Vertex b, Vertex c) => AddUpwardTriangle(_decals, a, b, c);

    public void Add(Vertex a, Vertex b, Vertex c) => _vertices.AddRange([a, b, c]);

    /// <summary>Adds a copy of another mesh.</summary>
    public void Add(MeshBuilder other, Vector3 position, float angle = 0, float scale = 1)
    {
        var transform = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateRotationY(angle) * Matrix4x4.CreateTranslation(position);
        _vertices.AddRange(other._vertices.Select(Move));
        _decals.AddRange(other._decals.Select(Move));
        _surfaceCount += other._surfaceCount;

        Vertex Move(Vertex vertex) => vertex with
        {
            Position = Vector3.Transform(vertex.Position, transform),
            SurfaceId = vertex.SurfaceId == 0 ? 0 : vertex.SurfaceId + _surfaceCount,
        };
    }

    /// <summary>Whitens surfaces that face up, with some variation. Foliage has its own snow.</summary>
    /// <param name="amount">From 0 (only level surfaces) to 1 (everything except for walls).</param>
    public void AddSnow(float amount)
    {
        for (var i = 0; i < _vertices.Count; i += 3)
        {
            if (_vertices[i].Sway > 0)
                continue;

            // The variation only depends on normal and color so that both triangles of a roof's side get the same amount.
            var normal = Vector3.Normalize(
                Vector3.Cross(_vertices[i + 1].Position - _vertices[i].Position, _vertices[i + 2].Position - _vertices[i].Position));
            var chance = MathF.Abs(MathF.Sin(normal.X * 37 + normal.Z * 51 + _vertices[i].Color.X * 90));
            var cover = Interpolation.SmoothStep(0.75f - amount * 0.6f, 0.9f - amount * 0.6f, normal.Y + 0.24f * (chance - 0.5f));
            for (var j = i; j < i + 3; j++)
                _vertices[j] = _vertices[j] with { Color = Vector3.Lerp(_vertices[j].Color, SnowColor, cover) };
        }
    }

    /// <summary>Adds a soft shadow below everything that was added so far.</summary>
    public void AddShadow() => _decals.AddRange(SoftShadow.Create(_vertices, CreateSurfaceId()));

    /// <summary>Adds a coarser shadow for large objects. Low parts don't cast any.</summary>
    public void AddLargeShadow() =>
        _decals.AddRange(SoftShadow.Create(_vertices, CreateSurfaceId(), step: 2, skylightFraction: 0, minHeight: 1.8f));

    /// <summary>
    /// Removes triangles that the camera never sees, as it always looks north and down. Only use this for objects that the map doesn't
    /// rotate.
    /// </summary>
    public void CullHiddenTriangles()
    {
        for (var i = _vertices.Count - 3; i >= 0; i -= 3)
        {
            var normal = Vector3.Cross(_vertices[i + 1].Position - _vertices[i].Position, _vertices[i + 2].Position - _vertices[i].Position);
            if (!Array.Exists(s_viewDirections, view => Vector3.Dot(normal, view) > 0))
                _vertices.RemoveRange(i, 3);
        }
    }

    /// <summary>Returns the mesh as a Wavefront .obj file. The texture coordinates hold sway and transparency.</summary>
    public byte[] ToObj() => ToObj(_vertices);

    public byte[] DecalsToObj() => ToObj(_decals);

    private static void AddUpwardTriangle(List<Vertex> vertices, Vertex a, Vertex b, Vertex c) =>
        vertices.AddRange(Vector3.Cross(b.Position - a.Position, c.Position - a.Position).Y < 0 ? [a, c, b] : [a, b, c]);

    private static byte[] ToObj(List<Vertex> vertices)
    {
        var (points, uvs, faces) = (new StringBuilder(), new StringBuilder(), new StringBuilder());
        var (indices, sways) = (new Dictionary<Vertex, int>(), new Dictionary<(float, float), int>());
        var count = 0;
        for (var i = 0; i < vertices.Count; i += 3)
            faces.Append(CultureInfo.InvariantCulture, $"f {Index(vertices[i])} {Index(vertices[i + 2])} {Index(vertices[i + 1])}\n");
        return Encoding.ASCII.GetBytes(points.Append(uvs).Append(faces).ToString());

        string Index(Vertex vertex)
        {
            if (!sways.TryGetValue((vertex.Sway, vertex.Transparency), out var uv))
            {
                sways.Add((vertex.Sway, vertex.Transparency), uv = sways.Count + 1);
                uvs.Append(CultureInfo.InvariantCulture, $"vt {vertex.Sway:0.###} {vertex.Transparency:0.###}\n");
            }

            if (vertex.SurfaceId != 0 && indices.TryGetValue(vertex, out var index))
                return $"{index}/{uv}";

            // The file format is right-handed, so mirror the z axis.
            var (position, tint) = (vertex.Position, vertex.Color);
            points.Append(CultureInfo.InvariantCulture,
                $"v {position.X:0.###} {position.Y:0.###} {-position.Z:0.###} {tint.X:0.###} {tint.Y:0.###} {tint.Z:0.###}\n");
            count++;
            if (vertex.SurfaceId != 0)
                indices.Add(vertex, count);
            return $"{count}/{uv}";
        }
    }

    /// <param name="Sway">The movement in the wind, from 0 to 1. Only foliage sways.</param>
    /// <param name="Transparency">Transparency, from 0 (opaque) to 1.</param>
    /// <param name="SurfaceId">The id of a smooth surface, or 0 for a flat triangle.</param>
    internal readonly record struct Vertex(Vector3 Position, Vector3 Color, float Sway = 0, float Transparency = 0, int SurfaceId = 0);
}
