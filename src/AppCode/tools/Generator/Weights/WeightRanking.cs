using System.Runtime.CompilerServices;

namespace GameEngine.SceneNS;

/// <summary>
/// Ranks cells by weight, starting with the lowest, and ignores blocked cells. Cells of equal weight keep their order. Uses a counting
/// sort, because there are only a few different weights.
/// </summary>
internal readonly ref struct WeightRanking
{
    private readonly ReadOnlySpan<int> _weights;
    private readonly WeightCounts _countsByWeight;

    public WeightRanking(ReadOnlySpan<int> weights)
    {
        _weights = weights;
        foreach (var weight in weights)
        {
            if (weight >= WeightTable.BlockedWeight)
                continue;

            _countsByWeight[weight]++;
            Count++;
        }
    }

    /// <summary>The number of free cells.</summary>
    public int Count { get; }

    /// <summary>Returns the index of the cell with the given rank. The cell with rank 0 has the lowest weight.</summary>
    /// <param name="startIndex">
    /// The index from which cells of equal weight are ranked. The ranking wraps around after the last cell.
    /// </param>
    public int GetIndexOfRank(int rank, int startIndex = 0)
    {
        var weight = 0;
        while (rank >= _countsByWeight[weight])
            rank -= _countsByWeight[weight++];

        var index = startIndex - 1;
        for (; rank >= 0; rank--)
        {
            var offset = _weights[(index + 1)..].IndexOf(weight);
            index = offset >= 0 ? index + 1 + offset : _weights.IndexOf(weight);
        }

        return index;
    }

    [InlineArray(WeightTable.BlockedWeight)]
    private struct WeightCounts
    {
        private int _first;
    }
}
