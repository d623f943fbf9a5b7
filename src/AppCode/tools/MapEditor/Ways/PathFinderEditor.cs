namespace GameEngine.SceneNS;

/// <summary>The ground that figures walk on, for other programs. Main thread only.</summary>
public static class PathFinderEditor
{
    /// <summary>
    /// All triangles as 32-bit numbers, the lowest byte first: the count of places, their whole x, y and z, the count of corners,
    /// and the place of each.
    /// </summary>
    /// <param name="loigc_born_point">None of the three has an effect.</param>
    public static byte[] ScanMapTriangulation(Vector2 loigc_born_point, Vector2 logic_center, Vector2 logic_size)
    {
        var (places, corners) = (new List<Vector3>(), new List<int>());
        Engine.Current.Ways.GetTriangles(places, corners);

        using var content = new MemoryStream();
        using var writer = new BinaryWriter(content);
        writer.Write(places.Count);
        foreach (var place in places)
        {
            writer.Write(Numbers.Truncate(place.X));
            writer.Write(Numbers.Truncate(place.Y));
            writer.Write(Numbers.Truncate(place.Z));
        }

        writer.Write(corners.Count);
        foreach (var corner in corners)
            writer.Write(corner);
        return content.ToArray();
    }

    /// <summary>Whether two places lie nearer than a distance in both directions of the ground.</summary>
    public static bool CheckPointNear(Vector3 begin, Vector3 end, float thresholdRate) =>
        Math.Abs(begin.X - end.X) < thresholdRate && Math.Abs(begin.Z - end.Z) < thresholdRate;
}
