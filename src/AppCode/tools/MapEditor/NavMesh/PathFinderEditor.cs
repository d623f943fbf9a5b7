namespace GameEngine.SceneNS;

/// <summary>Exports the navigation mesh for other programs. Main thread only.</summary>
public static class PathFinderEditor
{
    /// <summary>
    /// Returns the navigation mesh as little-endian 32-bit integers: vertex count, truncated x, y and z of each vertex, index
    /// count, indices.
    /// </summary>
    /// <param name="loigc_born_point">Unused, like the other parameters.</param>
    public static byte[] ScanMapTriangulation(Vector2 loigc_born_point, Vector2 logic_center, Vector2 logic_size)
    {
        var (vertices, indices) = (new List<Vector3>(), new List<int>());
        Engine.Current.NavMeshes.AppendTrianglesTo(vertices, indices);

        using var content = new MemoryStream();
        using var writer = new BinaryWriter(content);
        writer.Write(vertices.Count);
        foreach (var vertex in vertices)
        {
            writer.Write(DeterministicMath.Truncate(vertex.X));
            writer.Write(DeterministicMath.Truncate(vertex.Y));
            writer.Write(DeterministicMath.Truncate(vertex.Z));
        }

        writer.Write(indices.Count);
        foreach (var index in indices)
            writer.Write(index);
        return content.ToArray();
    }

    /// <summary>Whether two positions differ by less than the threshold in X and in Z.</summary>
    public static bool CheckPointNear(Vector3 begin, Vector3 end, float thresholdRate) =>
        Math.Abs(begin.X - end.X) < thresholdRate && Math.Abs(begin.Z - end.Z) < thresholdRate;
}
