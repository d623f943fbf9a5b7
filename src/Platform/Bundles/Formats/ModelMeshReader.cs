/*
 * Builds a single engine mesh from a glTF mesh, whose primitives become its submeshes. Add is
 * called once per primitive, in order, and extends the shared vertex lists; Read passes them to
 * the Mesh only after the last call. Positions, normals and inverse bind matrices go through
 * ModelFormat.Mirror, so they stay in one space, and the triangle winding is swapped to match. The
 * bone lists are filled even without a skin but then go unused.
 */
using SharpGLTF.Schema2;

namespace Platform;

/// <summary>Combines the primitives of a .glb mesh into one <see cref="Mesh"/>.</summary>
internal sealed class ModelMeshReader
{
    private readonly List<Vector3> _positions = [];
    private readonly List<Vector3> _normals = [];
    private readonly List<Vector4> _colors = [];
    private readonly List<Vector2>[] _uvs = [[], []];
    private readonly List<Vector4> _boneIndices = [];
    private readonly List<Vector4> _boneWeights = [];
    private readonly List<int[]> _submeshes = [];
    private bool _hasNormals = true;

    public static Mesh Read(SharpGLTF.Schema2.Mesh gltfMesh, Skin? skin)
    {
        var reader = new ModelMeshReader();
        foreach (var primitive in gltfMesh.Primitives)
            reader.Add(primitive);

        var mesh = new Mesh { Name = gltfMesh.Name ?? "" };
        mesh.SetVertices([.. reader._positions]);
        mesh.SetColors([.. reader._colors]);
        for (var i = 0; i < reader._uvs.Length; i++)
            mesh.SetUvs(i, [.. reader._uvs[i]]);
        mesh.SetSubmeshes([.. reader._submeshes]);
        // The list has full length even if a primitive lacks normals, but then holds zero vectors
        // for it, so normals are computed for the whole mesh instead.
        if (reader._hasNormals)
            mesh.SetNormals([.. reader._normals]);
        else
            mesh.ComputeNormals();
        if (skin != null)
        {
            var fromMesh = skin.InverseBindMatrices.Select(static matrix => ModelFormat.Mirror(matrix));
            mesh.SetSkin([.. reader._boneIndices], [.. reader._boneWeights], [.. fromMesh]);
        }

        mesh.CanReleaseCpuCopy = skin == null;
        return mesh;
    }

    private void Add(MeshPrimitive primitive)
    {
        // Offset of this primitive's vertices in the merged lists. If 24 vertices are already
        // there, a triangle (0, 1, 2) is stored as (24, 26, 25).
        var first = _positions.Count;
        var positions = primitive.GetVertexAccessor("POSITION").AsVector3Array();
        _positions.AddRange(positions.Select(ModelFormat.Mirror));
        _hasNormals &= primitive.GetVertexAccessor("NORMAL") != null;
        _normals.AddRange(primitive.GetVertexAccessor("NORMAL")?.AsVector3Array().Select(ModelFormat.Mirror) ?? new Vector3[positions.Count]);
        _colors.AddRange(primitive.GetVertexAccessor("COLOR_0")?.AsColorArray(1) ?? Enumerable.Repeat(Vector4.One, positions.Count));

        // In glTF, v is 0 at the top of the texture.
        for (var i = 0; i < _uvs.Length; i++)
        {
            // Each vertex needs a UV even without this channel; the filler (0, 1) flips to (0, 0).
            var uvs = primitive.GetVertexAccessor($"TEXCOORD_{i}")?.AsVector2Array() ?? Enumerable.Repeat(Vector2.UnitY, positions.Count);
            _uvs[i].AddRange(uvs.Select(static uv => new Vector2(uv.X, 1 - uv.Y)));
        }

        _boneIndices.AddRange(
            primitive.GetVertexAccessor("JOINTS_0")?.AsVector4Array() ?? Enumerable.Repeat(Vector4.Zero, positions.Count));
        _boneWeights.AddRange(
            primitive.GetVertexAccessor("WEIGHTS_0")?.AsVector4Array() ?? Enumerable.Repeat(Vector4.UnitX, positions.Count));

        // Mirroring reverses the winding order, so two vertices of each triangle are swapped.
        _submeshes.Add([.. primitive.GetTriangleIndices().SelectMany(face => new[] { first + face.Item1, first + face.Item3, first + face.Item2 })]);
    }
}
