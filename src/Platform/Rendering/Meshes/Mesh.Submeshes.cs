namespace Platform;

public sealed partial class Mesh
{
    private (int First, int Count)[] _submeshes = [];

    /// <summary>Number of submeshes, each of which has its own material.</summary>
    public int SubmeshCount => Math.Max(_submeshes.Length, 1);

    /// <summary>Sets the indices of several submeshes.</summary>
    public void SetSubmeshes(params int[][] submeshes)
    {
        SetTriangles([.. submeshes.SelectMany(submesh => submesh)]);
        _submeshes = new (int, int)[submeshes.Length];
        var first = 0;
        for (var i = 0; i < submeshes.Length; i++)
        {
            _submeshes[i] = (first, submeshes[i].Length);
            first += submeshes[i].Length;
        }
    }

    /// <summary>
    /// Sets the indices of several submeshes, stored back to back. <paramref name="indexCounts"/> holds the number of indices
    /// of each submesh.
    /// </summary>
    public void SetSubmeshTriangles(int[] triangles, params ReadOnlySpan<int> indexCounts)
    {
        // Check all counts before changing anything. Otherwise, the GPU might read past the indices.
        var total = 0;
        foreach (var count in indexCounts)
        {
            ArgumentOutOfRangeException.ThrowIfNegative(count, nameof(indexCounts));
            total = checked(total + count);
        }

        var submeshes = _submeshes.Length == indexCounts.Length ? _submeshes : new (int, int)[indexCounts.Length];
        SetTriangles(triangles, total);
        var first = 0;
        for (var i = 0; i < submeshes.Length; i++)
        {
            submeshes[i] = (first, indexCounts[i]);
            first += indexCounts[i];
        }

        _submeshes = submeshes;
    }

    /// <summary>Returns a submesh's first index and its number of indices.</summary>
    public (int First, int Count) GetSubmesh(int index) => _submeshes.Length == 0 ? (0, _triangles.Count) : _submeshes[index];
}
