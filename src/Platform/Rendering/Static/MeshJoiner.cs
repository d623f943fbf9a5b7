using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>
/// Puts parts of meshes into one. What some of them lack gets the usual value. Whole towns are joined in one frame, and seldom: too
/// seldom for the runtime to compile this well by itself.
/// </summary>
internal sealed class MeshJoiner
{
    private readonly List<Vector3> _vertices = [];
    private readonly List<Vector3> _normals = [];
    private readonly List<Vector4> _tangents = [];
    private readonly List<Vector4> _colors = [];
    private readonly List<Vector2> _uvs = [];
    private readonly List<Vector2> _bakedUvs = [];
    private readonly List<int> _triangles = [];

    public int IndexCount => _triangles.Count;

    /// <param name="lightmapPlace">The mesh's part of the lightmap, as renderers have it.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Add(Mesh mesh, int part, in Matrix4x4 place, Vector4 lightmapPlace)
    {
        var (firstIndex, count) = mesh.GetPart(part);
        var indices = mesh.Triangles.Slice(firstIndex, count);
        var (lowest, highest) = (int.MaxValue, -1);
        foreach (var index in indices)
            (lowest, highest) = (Math.Min(lowest, index), Math.Max(highest, index));

        var first = _vertices.Count;
        var vertices = mesh.Vertices;
        var normals = mesh.Normals;
        var tangents = mesh.Tangents;
        var colors = mesh.Colors;
        var uvs = mesh.Uvs(0);
        var bakedUvs = mesh.Uvs(1);
        var (lightmapScale, lightmapStart) = (new Vector2(lightmapPlace.X, lightmapPlace.Y), new Vector2(lightmapPlace.Z, lightmapPlace.W));
        for (var i = lowest; i <= highest; i++)
        {
            _vertices.Add(Vector3.Transform(vertices[i], place));
            _normals.Add(Vector3.TransformNormal(normals.At(i, Vector3.UnitY), place));
            var tangent = tangents.At(i, Vector4.Zero);
            _tangents.Add(new Vector4(Vector3.TransformNormal(tangent.AsVector3(), place), tangent.W));
            _colors.Add(colors.At(i, Vector4.One));
            _uvs.Add(uvs.At(i, Vector2.Zero));
            _bakedUvs.Add(bakedUvs.At(i, Vector2.Zero) * lightmapScale + lightmapStart);
        }

        // A mirrored mesh would be seen from inside.
        var isMirrored = place.GetDeterminant() < 0;
        for (var i = 0; i + 2 < indices.Length; i += 3)
        {
            _triangles.Add(first + indices[i] - lowest);
            _triangles.Add(first + indices[isMirrored ? i + 2 : i + 1] - lowest);
            _triangles.Add(first + indices[isMirrored ? i + 1 : i + 2] - lowest);
        }
    }

    public Mesh Build()
    {
        var mesh = new Mesh { Name = "combined" };
        mesh.SetVertices([.. _vertices]);
        mesh.SetNormals([.. _normals]);
        mesh.SetTangents([.. _tangents]);
        mesh.SetColors([.. _colors]);
        mesh.SetUvs(0, [.. _uvs]);
        mesh.SetUvs(1, [.. _bakedUvs]);
        mesh.SetTriangles([.. _triangles]);
        return mesh;
    }
}
