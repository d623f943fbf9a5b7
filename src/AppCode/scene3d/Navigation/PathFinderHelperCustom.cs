using GameEngine.GameData;

namespace GameEngine.SceneNS;

/// <summary>The blocked areas of a checkpoint. Finds no paths, and treats every position as walkable.</summary>
public sealed class PathFinderHelperCustom : PathFinderHelperBase
{
    private readonly List<TriangleData> _triangles = [];
    private readonly List<Vector3> _vertices = [];

    /// <param name="bytes">
    /// Vertices and triangle indices as 32-bit integers. Each list starts with its number of integers, which is three times the number of
    /// vertices or triangles.
    /// </param>
    public PathFinderHelperCustom(byte[] bytes)
    {
        var reader = new DataReader(bytes);
        for (var remaining = reader.ReadInt32() / 3; remaining > 0; remaining--)
            _vertices.Add(new Vector3(reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32()));
        for (var remaining = reader.ReadInt32() / 3; remaining > 0; remaining--)
            _triangles.Add(new TriangleData([reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32()]));
    }

    internal IReadOnlyList<TriangleData> Triangles => _triangles;

    internal IReadOnlyList<Vector3> Vertices => _vertices;

    public override List<Vector3>? CalculatePath(Vector3 begin, Vector3 end) => null;

    public override bool GetNearestPos(Vector3 point, out Vector3 result, int area_mask, float max_distance)
    {
        result = point;
        return true;
    }
}

/// <summary>The indices of a triangle's vertices.</summary>
internal sealed record TriangleData(int[] point);
