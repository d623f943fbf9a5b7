namespace Platform;

/// <summary>
/// Puts parts of meshes into one. What some of them lack gets the usual value, what all of them lack stays away. Whole towns are
/// joined in one frame, so memory is asked for once, in the right size.
/// </summary>
internal sealed class MeshJoiner
{
    private readonly List<Piece> _pieces = [];
    private int _vertexCount;

    public int IndexCount { get; private set; }

    /// <param name="lightmapPlace">The mesh's part of the lightmap, as renderers have it.</param>
    public void Add(Mesh mesh, int part, in Matrix4x4 place, Vector4 lightmapPlace)
    {
        var (firstIndex, indexCount) = mesh.GetPart(part);
        if (indexCount == 0)
            return;

        var (lowest, highest) = (int.MaxValue, 0);
        foreach (var index in mesh.Triangles.Slice(firstIndex, indexCount))
            (lowest, highest) = (Math.Min(lowest, index), Math.Max(highest, index));

        _pieces.Add(new Piece(mesh, firstIndex, indexCount, lowest, highest, place, lightmapPlace));
        _vertexCount += highest + 1 - lowest;
        IndexCount += indexCount / 3 * 3;
    }

    public Mesh Build()
    {
        var vertices = new Vector3[_vertexCount];
        var normals = new Vector3[_vertexCount];
        var tangents = MakeIfAny<Vector4>(static mesh => !mesh.Tangents.IsEmpty);
        var colors = MakeIfAny<Vector4>(static mesh => !mesh.Colors.IsEmpty);
        var uvs = MakeIfAny<Vector2>(static mesh => !mesh.Uvs(0).IsEmpty);
        var bakedUvs = MakeIfAny<Vector2>(static mesh => !mesh.Uvs(1).IsEmpty);
        var triangles = new int[IndexCount];
        var (vertex, corner) = (0, 0);
        foreach (var (mesh, firstIndex, indexCount, lowest, highest, place, lightmapPlace) in _pieces)
        {
            var shift = vertex - lowest;
            var (lightmapScale, lightmapStart) = (new Vector2(lightmapPlace.X, lightmapPlace.Y), new Vector2(lightmapPlace.Z, lightmapPlace.W));
            for (var i = lowest; i <= highest; i++, vertex++)
            {
                vertices[vertex] = Vector3.Transform(mesh.Vertices[i], place);
                normals[vertex] = Vector3.TransformNormal(mesh.Normals.At(i, Vector3.UnitY), place);
                if (tangents.Length > 0)
                {
                    var tangent = mesh.Tangents.At(i, Vector4.Zero);
                    tangents[vertex] = new Vector4(Vector3.TransformNormal(tangent.AsVector3(), place), tangent.W);
                }

                if (colors.Length > 0)
                    colors[vertex] = mesh.Colors.At(i, Vector4.One);
                if (uvs.Length > 0)
                    uvs[vertex] = mesh.Uvs(0).At(i, Vector2.Zero);
                if (bakedUvs.Length > 0)
                    bakedUvs[vertex] = mesh.Uvs(1).At(i, Vector2.Zero) * lightmapScale + lightmapStart;
            }

            // A mirrored mesh would be seen from inside.
            var isMirrored = place.GetDeterminant() < 0;
            var indices = mesh.Triangles.Slice(firstIndex, indexCount);
            for (var i = 0; i + 2 < indexCount; i += 3, corner += 3)
            {
                triangles[corner] = indices[i] + shift;
                triangles[corner + 1] = indices[isMirrored ? i + 2 : i + 1] + shift;
                triangles[corner + 2] = indices[isMirrored ? i + 1 : i + 2] + shift;
            }
        }

        var joined = new Mesh { Name = "combined" };
        joined.SetVertices(vertices);
        joined.SetNormals(normals);
        joined.SetTangents(tangents);
        joined.SetColors(colors);
        joined.SetUvs(0, uvs);
        joined.SetUvs(1, bakedUvs);
        joined.SetTriangles(triangles);
        return joined;
    }

    private T[] MakeIfAny<T>(Predicate<Mesh> hasValues) => _pieces.Exists(piece => hasValues(piece.Mesh)) ? new T[_vertexCount] : [];

    private sealed record Piece(
        Mesh Mesh, int FirstIndex, int IndexCount, int LowestVertex, int HighestVertex, Matrix4x4 Place, Vector4 LightmapPlace);
}
