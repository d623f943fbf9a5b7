namespace Platform;

public sealed partial class Mesh
{
    private (int First, int Count)[] _parts = [];

    /// <summary>Number of submeshes, each of which has its own material.</summary>
    public int PartCount => Math.Max(_parts.Length, 1);

    /// <summary>Sets the indices of several submeshes.</summary>
    public void SetParts(params int[][] parts)
    {
        SetTriangles([.. parts.SelectMany(submesh => submesh)]);
        _parts = new (int, int)[parts.Length];
        var first = 0;
        for (var i = 0; i < parts.Length; i++)
        {
            _parts[i] = (first, parts[i].Length);
            first += parts[i].Length;
        }
    }

    /// <summary>
    /// Sets the indices of several submeshes, stored back to back. <paramref name="counts"/> holds the number of indices of each submesh.
    /// </summary>
    public void SetTriangleRuns(int[] triangles, params ReadOnlySpan<int> counts)
    {
        // Check all counts before changing anything. Otherwise, the GPU might read past the indices.
        var total = 0;
        foreach (var count in counts)
        {
            ArgumentOutOfRangeException.ThrowIfNegative(count, nameof(counts));
            total = checked(total + count);
        }

        var parts = _parts.Length == counts.Length ? _parts : new (int, int)[counts.Length];
        SetTriangles(triangles, total);
        var first = 0;
        for (var i = 0; i < parts.Length; i++)
        {
            parts[i] = (first, counts[i]);
            first += counts[i];
        }

        _parts = parts;
    }

    /// <summary>Returns a submesh's first index and its number of indices.</summary>
    public (int First, int Count) GetPart(int index) => _parts.Length == 0 ? (0, _triangles.Count) : _parts[index];
}
