/*
 * Merges submeshes in two steps: Add records each one and sums up the sizes, then Build allocates
 * the arrays and fills them with transformed vertices and renumbered triangles. Add copies no
 * vertices, so the source meshes must stay unchanged until Build has run. The totals must match
 * what Build writes, so the counting in Add and the loops in Build have to change together. Build
 * keeps the list, so later calls include the earlier submeshes again.
 */
namespace Platform;

/// <summary>
/// Combines submeshes into one mesh. If only some have an attribute, such as colors, the others get its
/// default. Arrays are allocated once, in their final size, since whole towns are combined in one frame.
/// </summary>
internal sealed class MeshCombiner
{
    private readonly List<Submesh> _submeshes = [];
    private int _vertexCount;

    public int IndexCount { get; private set; }

    /// <param name="lightmapScaleOffset">The mesh's area of the lightmap, as in <see cref="Renderer.LightmapScaleOffset"/>.</param>
    public void Add(Mesh mesh, int submeshIndex, in Matrix4x4 toBatch, Vector4 lightmapScaleOffset)
    {
        var (firstIndex, indexCount) = mesh.GetSubmesh(submeshIndex);
        // Without this return, the range below would stay at its start values and make the vertex
        // count hugely negative.
        if (indexCount == 0)
            return;

        // Only the range of vertices that this submesh refers to is copied. Indices 10, 12, 11
        // give 10 to 12, so 3 vertices. Vertices inside the range are copied even if no index uses
        // them.
        var (lowest, highest) = (int.MaxValue, 0);
        foreach (var index in mesh.Triangles.Slice(firstIndex, indexCount))
            (lowest, highest) = (Math.Min(lowest, index), Math.Max(highest, index));

        _submeshes.Add(new Submesh(mesh, firstIndex, indexCount, lowest, highest, toBatch, lightmapScaleOffset));
        _vertexCount += highest + 1 - lowest;
        // Rounds down to whole triangles, as the loop in Build does: 7 indices count as 6.
        IndexCount += indexCount / 3 * 3;
    }

    public Mesh Build()
    {
        var vertices = new Vector3[_vertexCount];
        var normals = new Vector3[_vertexCount];
        // Optional attributes get an array of full length or an empty one, and the loop below
        // skips the empty ones. Normals are always written, pointing up where a mesh has none.
        var tangents = CreateArrayIfAny<Vector4>(static mesh => !mesh.Tangents.IsEmpty);
        var colors = CreateArrayIfAny<Vector4>(static mesh => !mesh.Colors.IsEmpty);
        var uvs = CreateArrayIfAny<Vector2>(static mesh => !mesh.GetUvs(0).IsEmpty);
        var bakedUvs = CreateArrayIfAny<Vector2>(static mesh => !mesh.GetUvs(1).IsEmpty);
        var triangles = new int[IndexCount];
        var (vertex, triangleIndex) = (0, 0);
        foreach (var (mesh, firstIndex, indexCount, lowest, highest, toBatch, lightmapScaleOffset) in _submeshes)
        {
            // Moves indices from the source mesh to the combined one. If 5 vertices are already
            // written and the lowest index is 10, the offset is -5 and index 10 becomes 5.
            var indexOffset = vertex - lowest;
            var lightmapScale = new Vector2(lightmapScaleOffset.X, lightmapScaleOffset.Y);
            var lightmapOffset = new Vector2(lightmapScaleOffset.Z, lightmapScaleOffset.W);
            var normalsToBatch = CreateNormalMatrix(toBatch);
            for (var i = lowest; i <= highest; i++, vertex++)
            {
                vertices[vertex] = Vector3.Transform(mesh.Vertices[i], toBatch);
                normals[vertex] = Vector3.TransformNormal(mesh.Normals.GetValueOrDefault(i, Vector3.UnitY), normalsToBatch);
                if (tangents.Length > 0)
                {
                    var tangent = mesh.Tangents.GetValueOrDefault(i, Vector4.Zero);
                    // Tangents lie in the surface, so they take the plain matrix instead of the
                    // one for normals. W isn't part of the direction and is kept.
                    tangents[vertex] = new Vector4(Vector3.TransformNormal(tangent.AsVector3(), toBatch), tangent.W);
                }

                if (colors.Length > 0)
                    colors[vertex] = mesh.Colors.GetValueOrDefault(i, Vector4.One);
                if (uvs.Length > 0)
                    uvs[vertex] = mesh.GetUvs(0).GetValueOrDefault(i, Vector2.Zero);
                // Places the UV in the mesh's area of the lightmap: 0.5 with scale 0.25 and offset
                // 0.75 becomes 0.875. Without baked UVs, all vertices land on the offset itself.
                if (bakedUvs.Length > 0)
                    bakedUvs[vertex] = mesh.GetUvs(1).GetValueOrDefault(i, Vector2.Zero) * lightmapScale + lightmapOffset;
            }

            // Mirroring reverses the winding order.
            var isMirrored = toBatch.GetDeterminant() < 0;
            var indices = mesh.Triangles.Slice(firstIndex, indexCount);
            for (var i = 0; i + 2 < indexCount; i += 3, triangleIndex += 3)
            {
                // The first corner stays and the other two trade places if mirrored, so 0, 1, 2
                // becomes 0, 2, 1.
                triangles[triangleIndex] = indices[i] + indexOffset;
                triangles[triangleIndex + 1] = indices[isMirrored ? i + 2 : i + 1] + indexOffset;
                triangles[triangleIndex + 2] = indices[isMirrored ? i + 1 : i + 2] + indexOffset;
            }
        }

        var combined = new Mesh { Name = "combined" };
        combined.SetVertices(vertices);
        combined.SetNormals(normals);
        combined.SetTangents(tangents);
        combined.SetColors(colors);
        combined.SetUvs(0, uvs);
        combined.SetUvs(1, bakedUvs);
        combined.SetTriangles(triangles);
        combined.CanReleaseCpuCopy = true;
        return combined;
    }

    /// <summary>Returns the matrix that keeps normals perpendicular to their surface, as <c>NormalToWorld</c> does in shaders.</summary>
    private static Matrix4x4 CreateNormalMatrix(in Matrix4x4 matrix)
    {
        // Cross products of the axes give the inverse transpose up to a scale factor, without a
        // division that would fail for flat scales. With scale (2, 1, 1), normal (1, 1, 0) becomes
        // (1, 2, 0), still perpendicular to the surface direction (1, -1, 0), which becomes (2,
        // -1, 0). The results aren't normalized.
        var (x, y, z) = (matrix.X.AsVector3(), matrix.Y.AsVector3(), matrix.Z.AsVector3());
        // A mirroring matrix turns the cross products around, so an upward normal would point down
        // when only x is mirrored. The sign undoes that.
        var sign = matrix.GetDeterminant() < 0 ? -1 : 1;
        return new Matrix4x4
        {
            X = (sign * Vector3.Cross(y, z)).AsVector4(),
            Y = (sign * Vector3.Cross(z, x)).AsVector4(),
            Z = (sign * Vector3.Cross(x, y)).AsVector4(),
        };
    }

    /// <summary>
    /// One submesh with values is enough to need the array for all vertices.
    /// </summary>
    private T[] CreateArrayIfAny<T>(Predicate<Mesh> hasValues) =>
        _submeshes.Exists(submesh => hasValues(submesh.Mesh)) ? new T[_vertexCount] : [];

    /// <summary>
    /// MinVertex and MaxVertex are both inclusive. The matrix is stored by value, so callers may
    /// change theirs after Add.
    /// </summary>
    private sealed record Submesh(
        Mesh Mesh, int FirstIndex, int IndexCount, int MinVertex, int MaxVertex, Matrix4x4 ToBatch, Vector4 LightmapScaleOffset);
}
