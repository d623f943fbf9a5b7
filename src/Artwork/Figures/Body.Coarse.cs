namespace Artwork;

/// <summary>The body as it is seen from far away.</summary>
internal sealed partial class Body
{
    /// <summary>Corners of one bone and paint that lie so close together become one; metres.</summary>
    private const float Grain = 0.17f;

    /// <summary>Fewer triangles between the same corners, for figures that are a few pixels high.</summary>
    public IReadOnlyList<int> CoarseTriangles()
    {
        var first = new Dictionary<(Bone, Paint, Vector3), int>();
        var merged = new int[_corners.Count];
        for (var i = 0; i < merged.Length; i++)
        {
            var corner = _corners[i];
            if (corner.Paint == Paint.Wood)
            {
                // Shafts are thinner than that, but seen from afar.
                merged[i] = i;
                continue;
            }

            var cell = corner.Place / Grain;
            var key = (corner.Bone, corner.Paint, new Vector3(MathF.Round(cell.X), MathF.Round(cell.Y), MathF.Round(cell.Z)));
            merged[i] = first.TryGetValue(key, out var other) ? other : first[key] = i;
        }

        return
        [
            .. _triangles.Select(corner => merged[corner]).Chunk(3)
                .Where(static face => face[0] != face[1] && face[1] != face[2] && face[2] != face[0])
                .DistinctBy(static face => (face.Min(), face.Sum() - face.Min() - face.Max(), face.Max()))
                .SelectMany(static face => face),
        ];
    }
}
