/*
 * Merges the primitives of a glTF mesh into one engine mesh. Read makes a temporary reader, and
 * Add appends each primitive's vertices to lists that run in parallel, so one index addresses the
 * same vertex in each. Missing attributes are padded to keep that alignment. Each primitive keeps
 * its own index array in _parts, and Read copies the lists to the mesh at the end.
 */
using SharpGLTF.Schema2;

namespace Platform;

/// <summary>Reads the parts of a .glb file's mesh into one.</summary>
internal sealed class ModelMesh
{
    private readonly List<Vector3> _places = [];
    private readonly List<Vector3> _normals = [];
    private readonly List<Vector4> _colors = [];
    private readonly List<Vector2>[] _uvs = [[], []];
    private readonly List<Vector4> _bones = [];
    private readonly List<Vector4> _weights = [];
    private readonly List<int[]> _parts = [];
    /// <summary>
    /// One primitive without normals clears this for the whole mesh; Read then drops the collected
    /// normals and has them computed.
    /// </summary>
    private bool _hasNormals = true;

    public static Mesh Read(SharpGLTF.Schema2.Mesh source, Skin? skin)
    {
        var reader = new ModelMesh();
        foreach (var part in source.Primitives)
            reader.Add(part);

        var mesh = new Mesh { Name = source.Name ?? "" };
        mesh.SetVertices([.. reader._places]);
        mesh.SetColors([.. reader._colors]);
        for (var i = 0; i < reader._uvs.Length; i++)
            mesh.SetUvs(i, [.. reader._uvs[i]]);
        mesh.SetParts([.. reader._parts]);
        if (reader._hasNormals)
            mesh.SetNormals([.. reader._normals]);
        else
            mesh.ComputeNormals();
        if (skin != null)
        {
            var fromMesh = skin.InverseBindMatrices.Select(static matrix => ModelFormat.Mirror(matrix));
            mesh.Join([.. reader._bones], [.. reader._weights], [.. fromMesh]);
        }

        mesh.IsAsLoaded = skin == null;
        return mesh;
    }

    private void Add(MeshPrimitive part)
    {
        // Taken before the vertices are appended, as indices count from 0 in each primitive: after
        // one of 100 vertices, index 2 of the next becomes 102.
        var first = _places.Count;
        var places = part.GetVertexAccessor("POSITION").AsVector3Array();
        _places.AddRange(places.Select(ModelFormat.Mirror));
        _hasNormals &= part.GetVertexAccessor("NORMAL") != null;
        _normals.AddRange(part.GetVertexAccessor("NORMAL")?.AsVector3Array().Select(ModelFormat.Mirror) ?? new Vector3[places.Count]);
        _colors.AddRange(part.GetVertexAccessor("COLOR_0")?.AsColorArray(1) ?? Enumerable.Repeat(Vector4.One, places.Count));

        // Rows of a texture count from the top there.
        for (var i = 0; i < _uvs.Length; i++)
        {
            // The default (0, 1) becomes (0, 0) in the flip below.
            var uvs = part.GetVertexAccessor($"TEXCOORD_{i}")?.AsVector2Array() ?? Enumerable.Repeat(Vector2.UnitY, places.Count);
            _uvs[i].AddRange(uvs.Select(static uv => new Vector2(uv.X, 1 - uv.Y)));
        }

        _bones.AddRange(part.GetVertexAccessor("JOINTS_0")?.AsVector4Array() ?? Enumerable.Repeat(Vector4.Zero, places.Count));
        // With bone 0 from above, weight (1, 0, 0, 0) ties such vertices fully to the first bone.
        _weights.AddRange(part.GetVertexAccessor("WEIGHTS_0")?.AsVector4Array() ?? Enumerable.Repeat(Vector4.UnitX, places.Count));

        // The mirror would turn the triangles inside out.
        _parts.Add([.. part.GetTriangleIndices().SelectMany(face => new[] { first + face.Item1, first + face.Item3, first + face.Item2 })]);
    }
}
