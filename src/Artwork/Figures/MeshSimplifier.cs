namespace Artwork;

/// <summary>Simplifies a mesh by edge collapse, cheapest edge first.</summary>
/// <remarks>
/// The remaining vertices keep their positions, as they are skinned. The error is measured in several poses of the clips.
/// </remarks>
internal sealed class MeshSimplifier
{
    /// <summary>The cosine of the largest angle by which a triangle may turn, which is 78 degrees.</summary>
    private const float MinNormalCosine = 0.2f;

    private const float VolumeErrorWeight = 2;

    private readonly IReadOnlyList<Vector3[]> _positionsByPose;
    private readonly List<int[]> _faces;
    private readonly List<int[]>[] _facesByVertex;

    /// <param name="triangles">Three vertex indices per triangle.</param>
    /// <param name="positionsByPose">The positions of all vertices, once for each pose.</param>
    public MeshSimplifier(IReadOnlyList<int> triangles, IReadOnlyList<Vector3[]> positionsByPose)
    {
        _positionsByPose = positionsByPose;
        _faces = [.. triangles.Chunk(3)];
        _facesByVertex = [.. positionsByPose[0].Select((_, vertex) => _faces.FindAll(face => face.Contains(vertex)))];
    }

    public IReadOnlyList<int> Simplify(int maxTriangleCount)
    {
        while (_faces.Count > maxTriangleCount && FindCheapestCollapse() is var (vertex, target))
            CollapseEdge(vertex, target);
        return [.. _faces.SelectMany(static face => face)];
    }

    private (int Vertex, int Target)? FindCheapestCollapse()
    {
        var (best, minError) = (((int, int)?)null, float.PositiveInfinity);
        foreach (var face in _faces)
        {
            for (var i = 0; i < 6; i++)
            {
                var (vertex, target) = (face[i % 3], face[(i + 1 + i / 3) % 3]);
                var error = GetCollapseError(vertex, target);
                if (error < minError)
                    (best, minError) = ((vertex, target), error);
            }
        }

        return best;
    }

    /// <summary>
    /// How much the area and volume change, or infinity if a triangle would flip. The area also counts, since a thin shaft has almost no
    /// volume.
    /// </summary>
    private float GetCollapseError(int vertex, int target)
    {
        var error = 0f;
        foreach (var positions in _positionsByPose)
        {
            var (area, volume) = (0f, 0f);
            foreach (var face in _facesByVertex[vertex])
            {
                var (before, after) = (GetNormal(face, positions), GetNormal(ReplaceVertex(face, vertex, target), positions));
                if (!face.Contains(target) && Vector3.Dot(before, after) <= MinNormalCosine * before.Length() * after.Length())
                    return float.PositiveInfinity;

                area += after.Length() - before.Length();
                volume += Vector3.Dot(after, positions[target]) - Vector3.Dot(before, positions[vertex]);
            }

            error += MathF.Abs(area) + VolumeErrorWeight * MathF.Abs(volume);
        }

        return error;
    }

    private void CollapseEdge(int vertex, int target)
    {
        foreach (var face in _facesByVertex[vertex])
        {
            if (face.Contains(target))
            {
                _faces.Remove(face);
                foreach (var other in face.Where(other => other != vertex))
                    _facesByVertex[other].Remove(face);
            }
            else
            {
                face[Array.IndexOf(face, vertex)] = target;
                _facesByVertex[target].Add(face);
            }
        }

        _facesByVertex[vertex].Clear();
    }

    private static int[] ReplaceVertex(int[] face, int vertex, int target) => Array.ConvertAll(face, other => other == vertex ? target : other);

    /// <summary>The normal of a triangle. Its length is twice the area.</summary>
    private static Vector3 GetNormal(int[] face, Vector3[] positions) =>
        Vector3.Cross(positions[face[1]] - positions[face[0]], positions[face[2]] - positions[face[0]]);
}
