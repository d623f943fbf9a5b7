using System.Text.Json;

namespace Platform;

/// <summary>
/// A navigation mesh: { "position": [x, y, z], "rotation": [x, y, z], "points": [x, y, z, x, …], "areas": { "Walkable": [0, 1, 2, …] } }.
/// Each area lists the point indices of its triangles.
/// </summary>
internal static class NavMeshFormat
{
    public static DecodedAsset Decode(AssetSource source)
    {
        var json = source.Json;
        var numbers = json.ReadField<float[]>("points");
        var points = new Vector3[numbers.Length / 3];
        for (var i = 0; i < points.Length; i++)
            points[i] = new Vector3(numbers.AsSpan(i * 3, 3));

        var triangles = new List<int>();
        var areas = new List<byte>();
        foreach (var (name, corners) in json.GetRequiredField("areas")
            .ReadMembers("areas", static area => (area.Name, area.Value.Read<int[]>())))
        {
            var area = NavAreas.IndexOf(name);
            if (area < 0)
                throw new ContentException("areas", $"there is no area {name}");

            triangles.AddRange(corners);
            areas.AddRange(Enumerable.Repeat((byte)area, triangles.Count / 3 - areas.Count));
        }

        var position = ReadVector(json, "position");
        var rotation = Quaternion.Euler(ReadVector(json, "rotation"));
        return new DecodedAsset(_ => new NavMesh(points, [.. triangles], [.. areas]) { Position = position, Rotation = rotation });
    }

    private static Vector3 ReadVector(JsonElement json, string name) =>
        json.TryGetProperty(name, out _) ? json.ReadField<Vector3>(name) : Vector3.Zero;
}
